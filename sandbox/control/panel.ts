/**
 * Things to set on the page `/sandbox`, such as how an advisor behaves. The page draws them; tests call `choose`, or
 * `PUT /sandbox/control/panels/<title>/<row>/<setting>` with the choice as text.
 */
export interface Panel {
  title: string
  rows(): PanelRow[]
}

export interface PanelRow {
  /** Names the row within its panel. */
  name: string
  settings: PanelSetting[]
}

export interface PanelSetting {
  name: string
  value: string
  choices: readonly string[]
  choose(choice: string): void
}
