import { enumeration, int, key, optional, record, text, type ValueOf } from '#core/values/index.ts'

export const UpdateVersionType = enumeration('UpdateVersionType', {
  noNeed: 'NoNeed',
  forceUpgradeNow: 'ForceUpgradeNow',
  forceUpgradeSoon: 'ForceUpgradeSoon',
})
export type UpdateVersionType = ValueOf<typeof UpdateVersionType>

/** What the marketplace says about one version of the app. */
export class UpdateVersion extends record('UpdateVersion', {
  appType: optional(text),
  appVersion: optional(text),
  upgradeType: UpdateVersionType.orElse('noNeed'),
  id: optional(int),
}) {}

export class MobileAppUpdate extends record('MobileAppUpdate', {
  updateVersion: key('mobileAppUpdate', UpdateVersion),
}) {}
