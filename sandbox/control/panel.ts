/**
 * Things to set on the page `/sandbox`, such as how an advisor behaves. The page draws them; tests call `choose`, or
 * `PUT /sandbox/control/choice` with {panel, row, setting, choice}.
 */
export interface Panel {
  title: string
  rows(): PanelRow[]
}

export interface PanelRow {
  /** Names the row within its panel. */
  name: string
  hint?: string
  settings: PanelSetting[]
  /** A push message that came to the phone, with what it holds. A tap on it reaches the app in the browser's other tabs. */
  push?: object
}

export interface PanelSetting {
  name: string
  /** Null where nothing is set: then each choice is something to do, and has a button. */
  value: string | null
  choices: readonly string[]
  choose(choice: string): void
}

/** A setting that keeps its value itself, at first its first choice. */
export class Choice implements PanelSetting {
  value: string

  constructor(
    readonly name: string,
    readonly choices: readonly string[],
  ) {
    this.value = choices[0]!
  }

  choose(choice: string) {
    this.value = choice
  }
}

/** A setting that is kept elsewhere, and is on or off. */
export const yesOrNo = (name: string, isOn: boolean, choose: (isOn: boolean) => void): PanelSetting => ({
  name,
  value: isOn ? 'yes' : 'no',
  choices: ['yes', 'no'],
  choose: (choice) => choose(choice === 'yes'),
})
