import type { Panel, PanelSetting } from '../control/panel.ts'
import type { RealTime } from '../realtime/index.ts'
import { refusal } from '../wire.ts'
import type { World } from '../world.ts'
import type { Advisor } from './advisor.ts'
import { Attendance, type State, states } from './attendance.ts'
import { cast } from './cast.ts'

/** Everybody who advises, who of them is at work, and whom the customers know. */
export class Advisors {
  readonly all: readonly Advisor[]
  readonly attendance: Attendance
  /** What else can be set in an advisor's row on `/sandbox`; each part adds its own. */
  readonly settings: ((advisor: Advisor) => PanelSetting)[] = []

  constructor(
    readonly world: World,
    realTime: RealTime,
  ) {
    this.all = cast(world.clock.now())
    this.attendance = new Attendance(this.all, world.clock, realTime)
    world.panels.push(this.#panel())
  }

  withId(id: string): Advisor {
    return this.#known(this.all.find((advisor) => String(advisor.id) === id))
  }

  withListing(listingId: string): Advisor {
    return this.#known(this.all.find((advisor) => String(advisor.listingId) === listingId))
  }

  #known(advisor: Advisor | undefined): Advisor {
    if (!advisor) throw refusal(404, { message: 'There is no such advisor.' })
    return advisor
  }

  #panel(): Panel {
    const { attendance } = this
    const byName = this.all.toSorted((a, b) => a.name.localeCompare(b.name))
    const life = {
      name: 'come and go',
      choices: ['yes', 'no'],
      choose: (choice: string) => {
        attendance.isLively = choice === 'yes'
      },
    }
    return {
      title: 'Advisors',
      rows: () => [
        { name: 'everybody', settings: [{ ...life, value: attendance.isLively ? 'yes' : 'no' }] },
        ...byName.map((advisor) => ({
          name: advisor.name,
          hint: `listing ${advisor.listingId}, ${advisor.topic.name}`,
          settings: [
            {
              name: 'state',
              value: attendance.stateOf(advisor),
              choices: states,
              choose: (choice: string) => attendance.change(advisor, choice as State),
            },
            ...this.settings.map((settingOf) => settingOf(advisor)),
          ],
        })),
      ],
    }
  }
}
