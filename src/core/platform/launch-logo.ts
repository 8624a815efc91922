/** The page brings the app's logo along, and shows it before any script has come. */
export const launchLogo = document.querySelector<HTMLImageElement>('#launch-logo')?.src
