export { followScreens, openNavigation } from './navigation.ts'
export { RootView } from './root-view.tsx'
