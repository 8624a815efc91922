const byte = '([0-1]?[0-9]{1,2}|25[0-5]|2[0-4][0-9])'
const address = `${byte}\\.${byte}\\.${byte}\\.${byte}`
const host = '([a-z][\\w-]*\\.)+[a-z]{2,4}'
const email = new RegExp(`^(([\\w-]+\\.)+[\\w+-]+|([a-z]|[\\w+-]{2,}))@(${address}|${host})$`, 'i')

export const validateEmail = (text?: string | null) =>
  text && email.test(text) ? null : 'Please enter a valid email address.'

export const validatePassword = (text?: string | null) =>
  text && text.length >= 8 && text.length <= 30 && !text.startsWith(' ') && !text.endsWith(' ')
    ? null
    : 'Password must be between 8 and 30 characters. No trailing or leading spaces.'
