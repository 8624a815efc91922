import type { Message } from '#ui/dialogs/index.ts'

export const mailSent: Message = {
  title: 'Reset Password Email Sent',
  message:
    'We sent you an email with instructions to reset your password. If you haven’t received it, please check your spam folder.',
}
