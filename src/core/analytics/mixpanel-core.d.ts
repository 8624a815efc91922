/** The client without its session recorder. */
declare module 'mixpanel-browser/src/loaders/loader-module-core' {
  export { default } from 'mixpanel-browser'
}
