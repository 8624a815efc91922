import { beforeEach, expect, onTestFinished, test } from 'vitest'
import { keepFocus } from './keep-focus.ts'

const find = (selector: string) => document.querySelector<HTMLElement>(selector)!

beforeEach(() => {
  document.body.innerHTML = `
    <div id="app">
      <div id="page" role="group" tabindex="-1" aria-hidden="false">
        <main>
          <h1>News</h1>
          <ul><li id="first"><button>Delete</button></li><li id="second"><button>Delete</button></li></ul>
          <p><button id="more">More</button></p>
        </main>
      </div>
    </div>`
  onTestFinished(keepFocus(find('#app')))
})

test.for([
  ['a row that goes leaves it to the next one', '#first', () => find('#first').remove(), 'second'],
  ['the last row leaves it to the list', '#second', () => find('#second').remove(), 'list'],
  ['another control in the same place doesn’t get it', '#more', () => find('#more').replaceWith(button()), 'place'],
  ['a page that has become another one tells its name', '#more', () => find('main').replaceWith(thanks()), 'page'],
] as const)('%s', async ([, from, change, to]) => {
  find('ul').id = 'list'
  find('p').id = 'place'
  const control = find(from)
  const focused = control.matches('button') ? control : control.querySelector('button')!
  focused.focus()
  change()
  await expect.poll(() => document.activeElement?.id).toBe(to)
})

const button = () => document.createElement('button')
const thanks = () => {
  const main = document.createElement('main')
  main.innerHTML = '<h1>Thank You</h1><button>Done</button>'
  return main
}
