import { expect, onTestFinished, test } from 'vitest'
import { hideCurrentSnackBar, onSnackBar, showAppSnackBar } from './snack-bar.ts'

test('what lasts comes back after what is said meanwhile', () => {
  // Tests in other files may have left theirs.
  hideCurrentSnackBar()
  const shown: (string | undefined)[] = []
  onTestFinished(onSnackBar((bar) => shown.push(bar?.text)))
  const end = showAppSnackBar('Please wait', { isLasting: true })
  showAppSnackBar('Network Reconnected')()
  showAppSnackBar('It has come')
  end()
  expect(shown).toEqual([undefined, 'Please wait', 'Network Reconnected', 'Please wait', 'It has come'])
})
