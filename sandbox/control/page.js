const find = (id) => document.getElementById(id)
const reports = find('reports')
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
  if (![...find('service').options].some(({ value }) => value === service))
    find('service').append(element('option', { value: service }, service))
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
}

function drawPanel({ title, rows }) {
  const drawRow = ({ name, hint = '', settings }) =>
    element(
      'li',
      { className: 'row' },
      element('span', {}, name, element('span', { className: 'hint' }, hint)),
      ...settings.map((setting) => {
        const options = setting.choices.map((choice) =>
          element('option', { value: choice }, `${setting.name}: ${choice}`),
        )
        const select = element('select', { ariaLabel: `${name}: ${setting.name}` }, ...options)
        select.value = setting.value
        select.onchange = () => {
          select.blur()
          change('PUT', '/choice', { panel: title, row: name, setting: setting.name, choice: select.value })
        }
        return select
      }),
    )
  return element('section', {}, element('h2', {}, title), element('ul', { className: 'rows' }, ...rows.map(drawRow)))
}

const drawOptions = (list, values) => list.replaceChildren(...values.map((value) => element('option', { value })))

async function refresh() {
  const now = await (await call('GET', `?after=${seen}`)).json()
  // The marketplace started afresh, and counts from 1 again.
  if (now.reportCount < seen) {
    seen = 0
    reports.replaceChildren()
    return refresh()
  }
  seen = now.reportCount
  now.reports.forEach(drawReport)
  filterReports()
  find('offline').checked = now.isOffline
  drawDisturbances(now.disturbances)
  drawPanels(now.panels)
  drawOptions(find('calls'), [
    '/api/*',
    '/sandbox/analytics/*',
    '/sandbox/messaging/*',
    '/sandbox/phone/*',
    ...now.calls,
  ])
  drawOptions(find('entries'), now.remoteEntries)
}

/** What comes of it, the page shows by itself. */
const change = (...request) => void call(...request).then(refresh)

find('service').onchange = filterReports
find('offline').onchange = ({ target }) => change('PUT', '/offline', { isOffline: target.checked })
find('reset').onclick = () => change('POST', '/reset')

find('disturb').onsubmit = (event) => {
  event.preventDefault()
  const { call: disturbed, answer, delay, times } = Object.fromEntries(new FormData(event.target))
  change('POST', '/disturbances', {
    call: disturbed,
    answer: Number(answer) || answer || undefined,
    delay: Number(delay),
    times: Number(times) || undefined,
  })
}

const entry = find('entry')
const { key, text } = entry.elements
key.onchange = async () => {
  text.value = await (await call('GET', `/remote-config/${key.value}`)).text()
  text.disabled = false
}
entry.onsubmit = (event) => {
  event.preventDefault()
  change('PUT', `/remote-config/${key.value}`, text.value)
}
find('remove-entry').onclick = () => {
  change('DELETE', `/remote-config/${key.value}`)
  entry.reset()
}

async function keepFresh() {
  // The server may be away for a moment.
  await refresh().catch(() => {})
  setTimeout(keepFresh, 1000)
}
void keepFresh()
