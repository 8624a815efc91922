// Makes android/ anew: it is generated from the installed Capacitor and from what lies beside this file, never committed.
import { execSync } from 'node:child_process'
import { cpSync, existsSync, globSync, readFileSync, rmSync, writeFileSync } from 'node:fs'

const configuration = JSON.parse(readFileSync(process.env.VIXO_CONFIG ?? 'config/app_config_production.json', 'utf8'))
const { version } = JSON.parse(readFileSync('package.json', 'utf8'))
const [major, minor, patch] = version.split('.').map(Number)
// A customer comes back from the identity provider by a link as well.
const entryLinks = [...configuration.services.entryLinks, configuration.signup.redirectUrl].filter((link) =>
  URL.canParse(link),
)

rmSync('android', { recursive: true, force: true })
execSync('cap add android', { stdio: ['inherit', 'ignore', 'inherit'] })
// The generated project's own pictures.
for (const picture of globSync('android/app/src/main/res/{mipmap,drawable}*/{ic_launcher,splash}*.{png,xml}'))
  rmSync(picture)
cpSync('native/android', 'android', { recursive: true })

edit('android/app/src/main/AndroidManifest.xml', [
  ['<activity', '<activity\n            android:screenOrientation="portrait"'],
  ['</intent-filter>', `</intent-filter>${entryLinks.map(entryLinkFilter).join('')}`],
  [
    '<uses-permission',
    '<uses-permission android:name="android.permission.ACCESS_NETWORK_STATE" />\n' +
      '    <uses-permission android:name="android.permission.ACCESS_WIFI_STATE" />\n    <uses-permission',
  ],
])
edit('android/app/build.gradle', [
  ['applicationId "com.malvora.vixo"', `applicationId "${configuration.androidAppPackageName}"`],
  ['versionCode 1', `versionCode ${(major * 1000 + minor) * 1000 + patch}`],
  ['versionName "1.0"', `versionName "${version}"`],
  [
    "apply plugin: 'com.google.gms.google-services'",
    "apply plugin: 'com.google.gms.google-services'\n        apply plugin: 'com.google.firebase.crashlytics'",
  ],
])
edit('android/build.gradle', [
  [
    "classpath 'com.google.gms:google-services",
    "classpath 'com.google.firebase:firebase-crashlytics-gradle:3.0.6'\n        classpath 'com.google.gms:google-services",
  ],
])

const missing = [
  !process.env.ANDROID_HOME && "Google's Android SDK, named by ANDROID_HOME",
  !existsSync('android/app/google-services.json') &&
    'android/app/google-services.json, for analytics, crash reports and push messages',
  !existsSync('android/app/src/main/java/com/malvora/vixo/SessionRecordingPlugin.java') &&
    "the plug-ins SessionRecording and sift_plugin, around their services' own kits: the app does without them",
  !existsSync('android/app/src/main/java/com/malvora/vixo/DeviceFingerprintPlugin.java') &&
    `the plug-in fraudforce/device_fingerprint, without which no card can be stored, and those that payments do without: CardScanner and ${configuration.androidAppPackageName}/risk`,
  configuration.network.apiURL.startsWith('/') &&
    "a deployment's configuration, named by VIXO_CONFIG: the packaged one leads to the local marketplace, which no phone reaches",
].filter(Boolean)
console.log(`\nandroid/ holds ${configuration.androidAppPackageName} ${version}.`)
if (missing.length)
  console.log(`To build and run it, this is missing:\n${missing.map((what) => `  - ${what}`).join('\n')}`)
console.log('Then: cd android && ./gradlew assembleDebug')

/** Replaces the first place of each text, and fails where a newer Capacitor has changed it. */
function edit(file, replacements) {
  let text = readFileSync(file, 'utf8')
  for (const [from, to] of replacements) {
    if (!text.includes(from)) throw new Error(`${file} no longer holds ${from}`)
    text = text.replace(from, () => to)
  }
  writeFileSync(file, text)
}

function entryLinkFilter(link) {
  const { protocol, host } = new URL(link)
  return `

            <intent-filter android:autoVerify="true">
                <action android:name="android.intent.action.VIEW" />
                <category android:name="android.intent.category.DEFAULT" />
                <category android:name="android.intent.category.BROWSABLE" />
                <data android:scheme="${protocol.slice(0, -1)}" android:host="${host}" />
            </intent-filter>`
}
