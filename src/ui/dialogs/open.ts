import type { ReactNode } from 'react'
import { type Close, type DialogOptions, type DialogOwner, DialogStack, type SheetOptions } from './dialog-stack.ts'

type Show<Answer> = (close: Close<Answer>) => ReactNode

/**
 * Opens a dialog over its owner: a page, as `usePage()` hands it out, or the `wholeApp`. The promise answers with what
 * `close` was called with, and with nothing when the dialog was left or its page has gone.
 */
export const openDialog = <Answer>(owner: DialogOwner, show: Show<Answer>, options?: DialogOptions) =>
  DialogStack.of(owner).open<Answer>((close) => ({ kind: 'dialog', content: show(close) }), options)

/** Opens a sheet that comes from below, as high as what it shows. It can be pulled down to close it. */
export const openSheet = <Answer>(owner: DialogOwner, show: Show<Answer>, options: SheetOptions = {}) =>
  DialogStack.of(owner).open<Answer>((close) => ({ kind: 'sheet', content: show(close), sheet: options }), options)

/** Opens a dialog that covers its owner whole. */
export const openFullScreenDialog = <Answer>(owner: DialogOwner, show: Show<Answer>, options?: DialogOptions) =>
  DialogStack.of(owner).open<Answer>((close) => ({ kind: 'full', content: show(close) }), options)
