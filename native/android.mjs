// Makes android/ anew: it is generated from the installed Capacitor and from what lies beside this file, never committed.
import { spawnSync } from 'node:child_process'
import { cpSync, existsSync, globSync, readFileSync, rmSync } from 'node:fs'
import { buildNumber, configuration, edit, entrySites, generate, report, version } from './project.mjs'

/** Android 8. */
const minSdk = 26

generate('android')
// The generated project's own pictures.
for (const picture of globSync('android/app/src/main/res/{mipmap,drawable}*/{ic_launcher,splash}*.{png,xml}'))
  rmSync(picture)
cpSync('native/android', 'android', { recursive: true })

/** The plug-ins' own settings: they hold what each one needs at least. */
const plugins = Array.from(
  readFileSync('android/capacitor.settings.gradle', 'utf8').matchAll(/new File\('\.\.\/(node_modules\/.+)'\)/g),
  ([, folder]) => ({ folder, text: readFileSync(`${folder}/build.gradle`, 'utf8') }),
)
for (const { folder, text } of plugins)
  if (Number(wanted('minSdkVersion', text)) > minSdk)
    throw new Error(
      `${folder} runs on Android SDK ${wanted('minSdkVersion', text)} and newer, the app from ${minSdk} on`,
    )
const messaging = plugins.find(({ folder }) => folder.includes('push-notifications'))
edit('android/variables.gradle', [
  [
    'minSdkVersion = 24',
    `minSdkVersion = ${minSdk}\n    firebaseMessagingVersion = '${wanted('firebaseMessagingVersion', messaging.text)}'`,
  ],
])

/** Belongs to IconActivity instead of MainActivity. */
const iconFilter = `<intent-filter>
                <action android:name="android.intent.action.MAIN" />
                <category android:name="android.intent.category.LAUNCHER" />
            </intent-filter>`
edit('android/app/src/main/AndroidManifest.xml', [
  ['<manifest', '<manifest xmlns:tools="http://schemas.android.com/tools"'],
  ['<activity', '<activity\n            android:screenOrientation="portrait"'],
  // Android would start the activity anew, in the middle of a paid chat, for a font size that the app doesn't follow.
  ['|density"', '|density|fontScale|fontWeightAdjustment|layoutDirection|touchscreen|colorMode"'],
  [`\n            ${iconFilter}\n`, Array.from(entrySites, entryFilter).join('')],
  [
    '        <provider',
    `        <activity
            android:name=".IconActivity"
            android:exported="true"
            android:label="@string/title_activity_main"
            android:screenOrientation="portrait"
            android:theme="@style/AppTheme.NoActionBarLaunch">
            ${iconFilter}
        </activity>

        <service android:name="com.capacitorjs.plugins.pushnotifications.MessagingService" tools:node="remove" />
        <service android:name=".PushService" android:exported="false">
            <intent-filter>
                <action android:name="com.google.firebase.MESSAGING_EVENT" />
            </intent-filter>
        </service>
        <meta-data
            android:name="com.google.firebase.messaging.default_notification_icon"
            android:resource="@drawable/notification" />

        <provider`,
  ],
  [
    '<uses-permission',
    '<uses-permission android:name="android.permission.ACCESS_NETWORK_STATE" />\n' +
      '    <uses-permission android:name="android.permission.ACCESS_WIFI_STATE" />\n    <uses-permission',
  ],
])
edit('android/app/build.gradle', [
  [
    "implementation project(':capacitor-android')",
    'implementation project(\':capacitor-android\')\n    implementation "com.google.firebase:firebase-messaging:$firebaseMessagingVersion"',
  ],
  ['applicationId "com.malvora.vixo"', `applicationId "${configuration.androidAppPackageName}"`],
  ['versionCode 1', `versionCode ${buildNumber}`],
  ['versionName "1.0"', `versionName "${version}"`],
  [
    "apply plugin: 'com.google.gms.google-services'",
    "apply plugin: 'com.google.gms.google-services'\n        apply plugin: 'com.google.firebase.crashlytics'",
  ],
])
// The app is light, also on phones in dark mode.
edit('android/app/src/main/res/values/styles.xml', [
  [
    'parent="Theme.AppCompat.DayNight.NoActionBar">',
    'parent="Theme.AppCompat.Light.NoActionBar">\n        <item name="android:windowBackground">@android:color/white</item>',
  ],
  [
    'parent="Theme.SplashScreen">',
    'parent="Theme.SplashScreen">\n        <item name="windowSplashScreenBackground">@android:color/white</item>',
  ],
])
edit('android/build.gradle', [
  [
    "classpath 'com.google.gms:google-services",
    "classpath 'com.google.firebase:firebase-crashlytics-gradle:3.0.6'\n        classpath 'com.google.gms:google-services",
  ],
])

const java = process.env.JAVA_HOME ? `${process.env.JAVA_HOME}/bin/java` : 'java'
report('android', configuration.androidAppPackageName, [
  !/version "21/.test(spawnSync(java, ['-version'], { encoding: 'utf8' }).stderr) && 'Java 21, named by JAVA_HOME',
  !process.env.ANDROID_HOME && "Google's Android SDK, named by ANDROID_HOME",
  !existsSync('android/app/google-services.json') &&
    'native/android/app/google-services.json: without it the app ends as soon as a customer allows notifications',
])
console.log('Then: cd android && ./gradlew assembleDebug')

/** What a plug-in takes where the app's project doesn't say it. */
function wanted(setting, text) {
  return new RegExp(`rootProject\\.ext\\.${setting} : '?([\\d.]+)`).exec(text)[1]
}

function entryFilter(site) {
  return `

            <intent-filter android:autoVerify="true">
                <action android:name="android.intent.action.VIEW" />
                <category android:name="android.intent.category.DEFAULT" />
                <category android:name="android.intent.category.BROWSABLE" />
                <data android:scheme="https" android:host="${site}" />
            </intent-filter>`
}
