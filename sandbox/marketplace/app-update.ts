import { Hono } from 'hono'
import { Choice } from '../control/panel.ts'
import type { World } from '../world.ts'

/** Whether an installed version has to be replaced. */
export function appUpdate(world: World) {
  const upgrade = new Choice('upgrade', ['None', 'ForceUpgradeSoon', 'ForceUpgradeNow'])
  world.panels.push({ title: 'App update', rows: () => [{ name: 'Every version', settings: [upgrade] }] })

  return new Hono().get('/api/mobile-app/:app{consumer-(android|ios)}/:version/update', ({ req, json }) => {
    const { app, version } = req.param()
    return json({ mobileAppUpdate: { id: 1, appType: app, appVersion: version, upgradeType: upgrade.value } })
  })
}
