import type { DialogOwner } from '#ui/dialogs/index.ts'
import { showFailure } from '#ui/dialogs/index.ts'
import { CardRefusedError } from './cards.ts'

const somethingElse = 'Something went wrong. Please check your payment method information and try again.'

/** Tells why a card wasn't taken: what the marketplace says about its fields, or else a text of the app's own. */
export const showCardFailure = (owner: DialogOwner, error: unknown, otherwise = somethingElse) =>
  showFailure(owner, error, (error instanceof CardRefusedError && firstMessage(error)) || otherwise)

const firstMessage = ({ errors }: CardRefusedError) => [...errors.values()][0]?.[0]
