import { enumeration, flag, key, list, record, text } from '#core/values/index.ts'

export const LogType = enumeration('LogType', { information: 'Information', error: 'Error' })

/** One line of the marketplace's log, with what the device was like when it was written. */
export class LogEntry extends record('LogEntry', {
  appType: key('App Type', text),
  logType: key('Type', LogType),
  userId: key('User ID', text),
  message: key('Message', text),
  errors: key('Errors', list(text)),
  platform: key('Platform Component', text),
  clientTime: key('Client Time', text),
  appVersion: key('App Version', text),
  appBuildNumber: key('App Build Number', text),
  os: key('OS', text),
  osVersion: key('OS Version', text),
  manufacturer: key('Manufacturer', text),
  deviceModel: key('Model', text),
  isCritical: key('Escalation Type', text),
  carrier: key('Carrier', text),
  source: key('Source', text),
  userType: key('User Type', text),
  wifiStrength: key('Wifi Strength', text),
  networkStrength: key('Network Strength', text),
  batteryState: key('Battery State', text),
  batteryLevel: key('Battery Level', text),
  networkType: key('Network Type', text),
  isSaveMode: key('Is Save Mode', flag),
}) {}
