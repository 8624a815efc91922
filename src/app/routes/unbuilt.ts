/** For routes whose screen isn't there yet. */
export const unbuilt = () => import('./unbuilt-screen.tsx')
