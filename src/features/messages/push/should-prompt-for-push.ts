/**
 * Whether to open the page "pushNotifications" now. It says yes once for each installation, so ask only where the page
 * opens at once.
 */
export async function shouldPromptForPush(): Promise<boolean> {
  return false
}
