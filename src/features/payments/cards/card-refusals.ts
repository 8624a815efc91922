import { isRefusal } from '#core/network/index.ts'
import type { DialogOwner } from '#ui/dialogs/index.ts'
import { showFailure } from '#ui/dialogs/index.ts'
import { CardRefusedError } from './cards.ts'

const somethingElse = 'Something went wrong. Please check your payment method information and try again.'

/** Tells why a card wasn't taken: what the marketplace says about its fields, or else a text of the app's own. */
export const showCardFailure = (owner: DialogOwner, error: unknown, refused = somethingElse) =>
  showFailure(owner, error, firstMessage(error) ?? (isRefused(error) ? refused : somethingElse))

const isRefused = (error: unknown) => error instanceof CardRefusedError || isRefusal(error)

const firstMessage = (error: unknown) =>
  (error instanceof CardRefusedError && [...error.errors.values()][0]?.[0]) || undefined
