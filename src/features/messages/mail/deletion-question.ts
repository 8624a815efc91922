import type { Message } from '#ui/dialogs/index.ts'

export const deletionQuestion = (count: number): Message => ({
  title: `Are you sure you want to delete the message${count > 1 ? 's' : ''}?`,
  message: 'This action cannot be undone.',
  confirmText: 'Delete',
  secondText: 'Cancel',
})
