// Makes ios/ anew: it is generated from the installed Capacitor and from what lies beside this file, never committed.
import { cpSync, existsSync, globSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { buildNumber, configuration, edit, entrySites, generate, report, version } from './project.mjs'

generate('ios')
const pictures = 'ios/App/App/Assets.xcassets'
// The generated project's own pictures.
for (const picture of globSync(`${pictures}/*/*.png`)) rmSync(picture)
cpSync('native/ios', 'ios', { recursive: true })
cpSync('src/assets/logo/vertical.svg', `${pictures}/Splash.imageset/vertical.svg`)
const hasFirebase = existsSync('ios/App/Vixo/GoogleService-Info.plist')

const project = 'ios/App/App.xcodeproj/project.pbxproj'
const folder = 'A10000000000000000000001 /* Vixo */'
edit(project, [
  // Whatever lies in ios/App/Vixo belongs to the app, Swift and resources alike. Xcode knows such folders since version 16.
  ['objectVersion = 60', 'objectVersion = 77'],
  [
    '/* Begin PBXFrameworksBuildPhase section */',
    `/* Begin PBXFileSystemSynchronizedRootGroup section */
		${folder} = {
			isa = PBXFileSystemSynchronizedRootGroup;
			path = Vixo;
			sourceTree = "<group>";
		};
/* End PBXFileSystemSynchronizedRootGroup section */

/* Begin PBXFrameworksBuildPhase section */`,
  ],
  ['504EC3061FED79650016851F /* App */,', `504EC3061FED79650016851F /* App */,\n\t\t\t\t${folder},`],
  [
    '\t\t\tname = App;\n\t\t\tpackageProductDependencies',
    `\t\t\tfileSystemSynchronizedGroups = (\n\t\t\t\t${folder},\n\t\t\t);\n\t\t\tname = App;\n\t\t\tpackageProductDependencies`,
  ],
  // The oldest iOS that tells a sign-in page when the provider leads back to a web address.
  ['IPHONEOS_DEPLOYMENT_TARGET = 15.0', 'IPHONEOS_DEPLOYMENT_TARGET = 17.4'],
  ['TARGETED_DEVICE_FAMILY = "1,2"', 'TARGETED_DEVICE_FAMILY = 1'],
  ['PRODUCT_BUNDLE_IDENTIFIER = com.malvora.vixo;', `PRODUCT_BUNDLE_IDENTIFIER = ${configuration.iosAppPackageName};`],
  ['MARKETING_VERSION = 1.0;', `MARKETING_VERSION = ${version};`],
  ['CURRENT_PROJECT_VERSION = 1;', `CURRENT_PROJECT_VERSION = ${buildNumber};`],
  [
    'CODE_SIGN_STYLE = Automatic;',
    `CODE_SIGN_ENTITLEMENTS = App/App.entitlements;
				CODE_SIGN_STYLE = Automatic;
				DEVELOPMENT_TEAM = "${process.env.DEVELOPMENT_TEAM ?? ''}";`,
  ],
  // Firebase's analytics needs the flag.
  [
    'PRODUCT_NAME = "$(TARGET_NAME)";',
    'OTHER_LDFLAGS = "$(inherited) -ObjC";\n\t\t\t\tPRODUCT_NAME = "$(TARGET_NAME)";',
  ],
])

edit('ios/App/App/Info.plist', [
  [
    '\t<key>LSRequiresIPhoneOS</key>',
    `	<key>NSUserTrackingUsageDescription</key>
	<string>With your permission, Vixo learns which of its adverts brought you here.</string>
	<key>UIUserInterfaceStyle</key>
	<string>Light</string>
	<key>LSRequiresIPhoneOS</key>`,
  ],
  [
    '\t\t<string>UIInterfaceOrientationPortrait</string>\n\t\t<string>UIInterfaceOrientationLandscapeLeft</string>\n\t\t<string>UIInterfaceOrientationLandscapeRight</string>\n',
    '\t\t<string>UIInterfaceOrientationPortrait</string>\n',
  ],
  // The window gets its web view from SceneDelegate.swift. A storyboard would make a second one.
  ['            <key>UISceneStoryboardFile</key>\n            <string>Main</string>\n', ''],
  ['\t<key>UIMainStoryboardFile</key>\n\t<string>Main</string>\n', ''],
])
edit('ios/App/App/SceneDelegate.swift', [['= CAPBridgeViewController()', '= VixoViewController()']])
edit('ios/App/App/AppDelegate.swift', [
  [
    '    func applicationWillResignActive',
    `    func application(_ application: UIApplication, didRegisterForRemoteNotificationsWithDeviceToken deviceToken: Data) {
        NotificationCenter.default.post(name: .capacitorDidRegisterForRemoteNotifications, object: deviceToken)
    }

    func application(_ application: UIApplication, didFailToRegisterForRemoteNotificationsWithError error: Error) {
        NotificationCenter.default.post(name: .capacitorDidFailToRegisterForRemoteNotifications, object: error)
    }

    func applicationWillResignActive`,
  ],
])
// The logo stands where the page draws it next.
edit('ios/App/App/Base.lproj/LaunchScreen.storyboard', [['contentMode="scaleAspectFill"', 'contentMode="center"']])

const merchants = [configuration.walletPaymentsConfig.applePay?.data?.merchantIdentifier].filter(Boolean)
writeFileSync(
  'ios/App/App/App.entitlements',
  `<?xml version="1.0" encoding="UTF-8"?>
<!DOCTYPE plist PUBLIC "-//Apple//DTD PLIST 1.0//EN" "http://www.apple.com/DTDs/PropertyList-1.0.dtd">
<plist version="1.0">
<dict>
	<key>aps-environment</key>
	<string>development</string>
	<key>com.apple.developer.associated-domains</key>
	${strings([...entrySites].flatMap((site) => [`applinks:${site}`, `webcredentials:${site}`]))}
	<key>com.apple.developer.in-app-payments</key>
	${strings(merchants)}
</dict>
</plist>
`,
)

if (hasFirebase) uploadSymbols()
else leaveFirebaseOut()

report('ios', configuration.iosAppPackageName, [
  process.platform !== 'darwin' && 'a Mac with Xcode 26',
  !process.env.DEVELOPMENT_TEAM && "the publisher's team at Apple, named by DEVELOPMENT_TEAM",
  !merchants.length &&
    "the configuration's walletPaymentsConfig.applePay.data.merchantIdentifier: without it nobody can pay with Apple Pay",
  !hasFirebase &&
    'native/ios/App/Vixo/GoogleService-Info.plist: without it the app sends no crash reports and no mobile analytics',
])
console.log('Then: open ios/App/App.xcodeproj')

function strings(all) {
  return `<array>${all.map((one) => `\n\t\t<string>${one}</string>`).join('')}\n\t</array>`
}

/** Crash reports can only be read with the symbols of the build that they come from. */
function uploadSymbols() {
  const upload = 'A10000000000000000000002 /* Crash reports */'
  edit(project, [
    ['504EC3021FED79650016851F /* Resources */,', `504EC3021FED79650016851F /* Resources */,\n\t\t\t\t${upload},`],
    [
      '/* Begin PBXSourcesBuildPhase section */',
      `/* Begin PBXShellScriptBuildPhase section */
		${upload} = {
			isa = PBXShellScriptBuildPhase;
			buildActionMask = 8;
			files = (
			);
			inputPaths = (
				"\${DWARF_DSYM_FOLDER_PATH}/\${DWARF_DSYM_FILE_NAME}",
				"\${DWARF_DSYM_FOLDER_PATH}/\${DWARF_DSYM_FILE_NAME}/Contents/Resources/DWARF/\${PRODUCT_NAME}",
				"\${DWARF_DSYM_FOLDER_PATH}/\${DWARF_DSYM_FILE_NAME}/Contents/Info.plist",
				"$(TARGET_BUILD_DIR)/$(UNLOCALIZED_RESOURCES_FOLDER_PATH)/GoogleService-Info.plist",
				"$(TARGET_BUILD_DIR)/$(EXECUTABLE_PATH)",
			);
			name = "Crash reports";
			outputPaths = (
			);
			runOnlyForDeploymentPostprocessing = 1;
			shellPath = /bin/sh;
			shellScript = "\\"\${BUILD_DIR%/Build/*}/SourcePackages/checkouts/firebase-ios-sdk/Crashlytics/run\\"\\n";
		};
/* End PBXShellScriptBuildPhase section */

/* Begin PBXSourcesBuildPhase section */`,
    ],
  ])
}

/** Without Google's file its plug-ins end the app as it starts. Without these the app only leaves a line in its log. */
function leaveFirebaseOut() {
  const file = 'ios/App/App/capacitor.config.json'
  const settings = JSON.parse(readFileSync(file, 'utf8'))
  settings.packageClassList = settings.packageClassList.filter((name) => !name.startsWith('Firebase'))
  writeFileSync(file, JSON.stringify(settings, null, '\t'))
}
