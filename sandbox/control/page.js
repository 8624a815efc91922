const find = (id) => document.getElementById(id)
const reports = find('reports')
const entry = find('entry')
const { key, text, entryState } = entry.elements
let seen = 0
let drawnPanels = ''

/** An element with its properties and content. Text is always set as text: it comes from elsewhere. */
function element(tag, properties, ...content) {
  const made = Object.assign(document.createElement(tag), properties)
  made.append(...content)
  return made
}

const call = (method, path, body) =>
  fetch(`/sandbox/control${path}`, { method, body: typeof body === 'object' ? JSON.stringify(body) : body })

/** Adds a choice that the list doesn't have yet. */
function offer(list, value) {
  if (![...list.options].some((option) => option.value === value)) list.append(element('option', { value }, value))
}

function drawReport({ at, service, name, content }) {
  const link = content?.link && element('a', { href: content.link, target: '_blank' }, 'Open its link')
  const summary = element(
    'summary',
    {},
    element('time', {}, new Date(at).toLocaleTimeString('en-GB')),
    element('span', { className: 'service' }, service),
    element('span', {}, name, ' ', link ?? ''),
  )
  const row = element('li', {}, element('details', {}, summary, element('pre', {}, JSON.stringify(content, null, 2))))
  row.dataset.service = service
  reports.prepend(row)
  offer(find('service'), service)
}

function filterReports() {
  const service = find('service').value
  for (const row of reports.children) row.hidden = service !== '' && row.dataset.service !== service
  find('nothing').hidden = reports.children.length > 0
}

function drawDisturbances(disturbances) {
  const rows = disturbances.map(({ call: disturbed, answer = 'true answer', delay, times }, index) => {
    const what = [answer, delay && `after ${delay / 1000} s`, times && `${times} more`].filter(Boolean).join(', ')
    const end = element(
      'button',
      { className: 'quiet', onclick: () => change('DELETE', `/disturbances/${index}`) },
      'End',
    )
    return element('li', { className: 'row' }, element('span', {}, `${disturbed}: ${what}`), end)
  })
  find('disturbances').replaceChildren(...rows)
}

function drawPanels(panels) {
  const text = JSON.stringify(panels)
  // A list that someone is choosing from must not be drawn anew under the pointer.
  if (text === drawnPanels || find('panels').contains(document.activeElement)) return
  drawnPanels = text
  const scrolled = [...document.querySelectorAll('#panels .rows')].map(({ scrollTop }) => scrollTop)
  find('panels').replaceChildren(...panels.map(drawPanel))
  document.querySelectorAll('#panels .rows').forEach((rows, index) => {
    rows.scrollTop = scrolled[index] ?? 0
  })
  filterPanels()
}

function filterPanels() {
  const wanted = find('wanted').value.toLowerCase()
  for (const panel of find('panels').children) {
    const rows = [...panel.querySelectorAll('li')]
    for (const row of rows) row.hidden = !row.firstChild.textContent.toLowerCase().includes(wanted)
    panel.hidden = rows.every(({ hidden }) => hidden)
  }
}

const tappedPushes = new BroadcastChannel('tapped push')

function drawPanel({ title, rows }) {
  const choose = (row, setting, choice) => change('PUT', '/choice', { panel: title, row, setting, choice })
  const drawSetting = (row, { name, value, choices }) => {
    if (value === null)
      return choices.map((choice) => element('button', { onclick: () => choose(row, name, choice) }, choice))
    const options = choices.map((choice) => element('option', { value: choice }, `${name}: ${choice}`))
    const select = element('select', { ariaLabel: `${row}: ${name}` }, ...options)
    select.value = value
    select.onchange = () => {
      select.blur()
      void choose(row, name, select.value)
    }
    return [select]
  }
  const drawRow = ({ name, hint = '', settings, push }) =>
    element(
      'li',
      { className: 'row' },
      element('span', {}, name, element('span', { className: 'hint' }, hint)),
      ...settings.flatMap((setting) => drawSetting(name, setting)),
      push ? element('button', { onclick: () => tappedPushes.postMessage(push) }, 'Tap') : '',
    )
  return element('section', {}, element('h2', {}, title), element('ul', { className: 'rows' }, ...rows.map(drawRow)))
}

async function refresh() {
  const now = await (await call('GET', `?after=${seen}`)).json()
  // The marketplace started afresh, and counts from 1 again.
  if (now.reportCount < seen) {
    seen = 0
    reports.replaceChildren()
    return refresh()
  }
  // Two refreshes may be under way at once.
  now.reports.filter(({ id }) => id > seen).forEach(drawReport)
  seen = now.reportCount
  filterReports()
  find('offline').checked = now.isOffline
  drawDisturbances(now.disturbances)
  drawPanels(now.panels)
  for (const known of now.calls) offer(find('calls'), known)
  const isFirst = key.options.length === 0
  for (const name of now.remoteEntries) offer(key, name)
  if (isFirst) await showEntry()
}

/** What comes of it, the page shows by itself. */
async function change(...request) {
  await call(...request)
  await refresh()
}

find('service').onchange = filterReports
find('offline').onchange = ({ target }) => change('PUT', '/offline', { isOffline: target.checked })
find('reset').onclick = () => change('POST', '/reset').then(showEntry)
find('wanted').oninput = filterPanels

find('disturb').onsubmit = (event) => {
  event.preventDefault()
  const { call: disturbed, answer, delay, times } = Object.fromEntries(new FormData(event.target))
  void change('POST', '/disturbances', {
    call: disturbed || '/api/*',
    answer: Number(answer) || answer || undefined,
    delay: Number(delay),
    times: Number(times) || undefined,
  })
}

async function showEntry() {
  text.value = await (await call('GET', `/remote-config/${key.value}`)).text()
  entryState.value = 'The app reads it when it starts.'
}
key.onchange = showEntry
entry.onsubmit = async (event) => {
  event.preventDefault()
  await change('PUT', `/remote-config/${key.value}`, text.value)
  entryState.value = 'Saved. Start the app again to see it.'
}
find('remove-entry').onclick = async () => {
  await change('DELETE', `/remote-config/${key.value}`)
  entryState.value = 'Removed. “Save” brings it back.'
}

async function keepFresh() {
  // The server may be away for a moment.
  await refresh().catch(() => {})
  setTimeout(keepFresh, 1000)
}
void keepFresh()
