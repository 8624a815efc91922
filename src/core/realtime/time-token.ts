/** When something was sent, in steps of 100 ns since 1970: too many for a number. No two on a channel are the same. */
export type TimeToken = bigint

export const tokensPerSecond = 10_000_000n
