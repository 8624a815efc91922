import type { ReactNode } from 'react'
import { Listeners } from '#core/controller/index.ts'
import type { Message } from './messages.ts'

/** What dialogs and sheets lie over, and end with: a page, or the whole app. */
export interface DialogOwner {
  keep<T extends { close(): void }>(key: unknown, make: () => T): T
}

export type Close<Answer> = (answer?: Answer) => void

export interface DialogOptions {
  /** Names the dialog to screen readers, where it shows no `DialogTitle`. */
  label?: string
  /** Neither a tap outside nor "back" closes it: only what it shows does. */
  isBlocking?: boolean
  /** What it shows brings its own ground, and may take all the room above the page. */
  hasOwnLook?: boolean
}

export interface SheetOptions extends DialogOptions {
  /** Heights at which it can rest, the first one it opens at: shares of the page up to 1, or pixels above it. */
  snapPoints?: readonly number[]
  /** Of the upper corners. */
  radius?: number
}

type Content =
  | { kind: 'message'; message: Message }
  | { kind: 'dialog' | 'full'; content: ReactNode }
  | { kind: 'sheet'; content: ReactNode; sheet: SheetOptions }

export type OpenDialog = Content &
  DialogOptions & {
    readonly id: number
    readonly answer: Promise<unknown>
    readonly close: Close<unknown>
    /** A closed one stays until it has moved out of sight. */
    readonly isOpen: boolean
  }

let lastId = 0

/** The dialogs and sheets of one owner, the topmost last. */
export class DialogStack {
  dialogs: readonly OpenDialog[] = []
  #hasEnded = false
  readonly #listeners = new Listeners()
  readonly listen = this.#listeners.listen

  static of = (owner: DialogOwner) => owner.keep(DialogStack, () => new DialogStack())

  get top() {
    return this.dialogs.findLast(({ isOpen }) => isOpen)
  }

  open<Answer>(show: (close: Close<Answer>) => Content, options?: DialogOptions): Promise<Answer | undefined> {
    if (this.#hasEnded) return Promise.resolve(undefined)
    const id = ++lastId
    let settle!: Close<unknown>
    const answer = new Promise<unknown>((resolve) => {
      settle = resolve
    })
    const close = (value?: unknown) => {
      settle(value)
      this.#change(this.dialogs.map((dialog) => (dialog.id === id ? { ...dialog, isOpen: false } : dialog)))
    }
    this.#change([...this.dialogs, { ...options, ...show(close), id, answer, close, isOpen: true }])
    return answer as Promise<Answer | undefined>
  }

  /** A closed dialog has moved out of sight. */
  remove(id: number) {
    this.#change(this.dialogs.filter((dialog) => dialog.id !== id))
  }

  /** The owner has gone, and its dialogs with it, unanswered. */
  close() {
    this.#hasEnded = true
    for (const dialog of this.dialogs) dialog.close()
  }

  #change(dialogs: readonly OpenDialog[]) {
    this.dialogs = dialogs
    this.#listeners.tell()
  }
}

const kept = new Map<unknown, unknown>()

/** For dialogs above every page, which stay while pages come and go. */
export const wholeApp: DialogOwner = {
  keep<T extends { close(): void }>(key: unknown, make: () => T): T {
    if (!kept.has(key)) kept.set(key, make())
    return kept.get(key) as T
  },
}
