import { fireEvent, render, screen } from '@testing-library/react'
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { dropStrayTaps } from '#core/navigation/index.ts'
import { testPages } from '#core/navigation/test-pages.tsx'
import {
  AppDialogs,
  hideNoInternetDialog,
  openDialog,
  openSheet,
  PageDialogs,
  showErrorDialog,
  showMessageDialog,
  showNoInternetDialog,
  wholeApp,
} from './index.ts'
// Loaded ahead of time, as in the app.
import './dialog-host.tsx'

// The server that the dialogs' code comes from.
beforeEach(() => void vi.stubGlobal('fetch', async () => new Response()))

function openPage() {
  const stack = testPages('home', 'topics')
  void stack.pushNamedRoute('topics')
  const page = stack.top
  render(
    <>
      <PageDialogs page={page} />
      <AppDialogs stack={stack} />
    </>,
  )
  return { stack, page }
}

const dialog = (name: string) => screen.findByRole('dialog', { name })
const press = async (name: string) => (await screen.findByRole('button', { name })).click()

test('"back" closes the topmost dialog, and the page after the last one', async () => {
  const { stack, page } = openPage()
  const sheet = openSheet(page, () => 'Session Fee: $0.99', { label: 'Fees Applied' })
  const message = showErrorDialog(page)
  await dialog('Error')
  await stack.back()
  expect(await message).toBeUndefined()
  await dialog('Fees Applied')
  await stack.back()
  expect(await sheet).toBeUndefined()
  expect(stack.top).toBe(page)
  await stack.back()
  expect(stack.top.name).toBe('home')
})

test('a blocking dialog of the app keeps "back" from every page, also from one that opens below it', async () => {
  const { stack, page } = openPage()
  const answer = openDialog<string>(
    wholeApp,
    (close) => (
      <button type="button" onClick={() => close('done')}>
        Update Now
      </button>
    ),
    { label: 'Update', isBlocking: true },
  )
  await dialog('Update')
  await stack.back()
  expect(stack.top).toBe(page)
  // Nor does a dialog that a page opens below it take it from a screen reader.
  void openDialog(page, () => 'You have mail', { label: 'News' })
  await screen.findByText('You have mail')
  await dialog('Update')
  void stack.pushNamedRoute('topics')
  await stack.back()
  expect(stack.pages).toHaveLength(3)
  await press('Update Now')
  expect(await answer).toBe('done')
})

test('five failures show one message, the next one follows it, and everybody gets the answer', async () => {
  const { page } = openPage()
  const answers = Promise.all([1, 2, 3, 4, 5].map(() => showNoInternetDialog(page)))
  const next = showMessageDialog(page, { title: 'End Chat Confirmation', message: 'Sure?', secondText: 'Cancel' })
  await dialog('No Internet Connection')
  expect(screen.getAllByRole('dialog')).toHaveLength(1)
  await press('Ok')
  expect(await answers).toEqual(Array(5).fill('confirm'))
  await dialog('End Chat Confirmation')
  await press('Cancel')
  expect(await next).toBe('second')
})

test('a message that is no longer true before its turn leaves it to the next one', async () => {
  const { page } = openPage()
  void showErrorDialog(page)
  void showNoInternetDialog(page)
  void showErrorDialog(page, 'Please try again.')
  await dialog('Error')
  hideNoInternetDialog(page)
  await press('Ok')
  await screen.findByText('Please try again.')
})

test('a page that closes takes its dialogs along', async () => {
  const { stack, page } = openPage()
  const open = showErrorDialog(page)
  await dialog('Error')
  stack.goBackOrHome()
  expect(await open).toBeUndefined()
  expect(await showErrorDialog(page, 'too late')).toBeUndefined()
})

test.for([
  ['tap', 'touch', 1],
  ['click', 'mouse', 2],
] as const)('the second %s of the two that have opened a dialog answers nothing', async ([, pointerType, detail]) => {
  onTestFinished(dropStrayTaps())
  const now = vi.spyOn(performance, 'now').mockReturnValue(1000)
  const { page } = openPage()
  const answered = vi.fn()
  void showErrorDialog(page).then(answered)
  const ok = await screen.findByRole('button', { name: 'Ok' })
  const tap = () => {
    fireEvent.pointerDown(ok, { pointerType })
    fireEvent.click(ok, { detail })
  }
  tap()
  await Promise.resolve()
  expect(answered).not.toHaveBeenCalled()
  now.mockReturnValue(1400)
  tap()
  await expect.poll(() => answered.mock.calls).toEqual([['confirm']])
})

test('a tap on its way to a message that goes by itself presses nothing below it', async () => {
  onTestFinished(dropStrayTaps())
  const now = vi.spyOn(performance, 'now').mockReturnValue(1000)
  const { page } = openPage()
  const paid = vi.fn()
  render(
    <button type="button" onClick={paid}>
      Pay
    </button>,
  )
  void showNoInternetDialog(page)
  await dialog('No Internet Connection')
  const tap = (time: number) => {
    now.mockReturnValue(time)
    const pay = screen.getByText('Pay')
    fireEvent.pointerDown(pay, { pointerType: 'touch' })
    fireEvent.click(pay)
  }
  now.mockReturnValue(5000)
  hideNoInternetDialog(page)
  tap(5300)
  expect(paid).not.toHaveBeenCalled()
  tap(5400)
  expect(paid).toHaveBeenCalledOnce()
})
