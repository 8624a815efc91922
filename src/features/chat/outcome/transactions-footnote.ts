export const transactionsFootnote = 'You can always find your chat session details on the ‘Transactions History’ screen'
