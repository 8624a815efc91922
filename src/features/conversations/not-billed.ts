/** For customers whose advisor was taken by somebody else. */
export const notBilled =
  'Someone else just connected with your advisor. But you weren’t billed — and the good news is we have hundreds of other great advisors to choose from.'
