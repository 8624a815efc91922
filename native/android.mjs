// Makes android/ anew: it is generated from the installed Capacitor and from what lies beside this file, never committed.
import { cpSync, existsSync, globSync, rmSync } from 'node:fs'
import { buildNumber, configuration, edit, entryLinks, generate, report, version } from './project.mjs'

generate('android')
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
  ['versionCode 1', `versionCode ${buildNumber}`],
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

report('android', configuration.androidAppPackageName, [
  !process.env.ANDROID_HOME && "Google's Android SDK, named by ANDROID_HOME",
  !existsSync('android/app/google-services.json') &&
    'android/app/google-services.json, for analytics, crash reports and push messages',
  !existsSync('android/app/src/main/java/com/malvora/vixo/SessionRecordingPlugin.java') &&
    "the plug-ins SessionRecording and sift_plugin, around their services' own kits: the app does without them",
  !existsSync('android/app/src/main/java/com/malvora/vixo/DeviceFingerprintPlugin.java') &&
    `the plug-in fraudforce/device_fingerprint, without which no card can be stored, and those that payments do without: CardScanner and ${configuration.androidAppPackageName}/risk`,
])
console.log('Then: cd android && ./gradlew assembleDebug')

function entryLinkFilter({ protocol, host }) {
  return `

            <intent-filter android:autoVerify="true">
                <action android:name="android.intent.action.VIEW" />
                <category android:name="android.intent.category.DEFAULT" />
                <category android:name="android.intent.category.BROWSABLE" />
                <data android:scheme="${protocol.slice(0, -1)}" android:host="${host}" />
            </intent-filter>`
}
