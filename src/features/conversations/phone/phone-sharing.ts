import type { ConversationType } from '#data/models/calls-and-arranged-chats.ts'

/** What becomes of the customer's number. */
export const phoneSharing = (kind: ConversationType) =>
  `Vixo arranges a ${kind} between you and the advisor. While it is connecting with you, it will be connecting with the advisor as well. We will never share your phone number with third parties. We promise.`
