import { enumeration, int, key, optional, record, text } from '#core/values/index.ts'

const UpdateVersionType = enumeration('UpdateVersionType', {
  noNeed: 'NoNeed',
  forceUpgradeNow: 'ForceUpgradeNow',
  forceUpgradeSoon: 'ForceUpgradeSoon',
})

/** What the marketplace says about one version of the app. */
class UpdateVersion extends record('UpdateVersion', {
  appType: optional(text),
  appVersion: optional(text),
  upgradeType: UpdateVersionType.orElse('noNeed'),
  id: optional(int),
}) {}

export class MobileAppUpdate extends record('MobileAppUpdate', {
  updateVersion: key('mobileAppUpdate', UpdateVersion),
}) {}
