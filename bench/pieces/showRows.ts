import { createElement } from 'react'
import { createRoot } from 'react-dom/client'
import { App } from '#core/App.ts'
import { BankIcon } from '#kit/icons.ts'
import { Row } from '#kit/layout/Row.tsx'
import '#kit/theme/theme.css'
import { AppContext } from '#l10n/useApp.ts'
import { testPlatform } from '#platform/testPlatform.ts'

const ROWS = 300

/** Milliseconds until a list of rows that can be tapped is painted, in an app that has drawn some before. */
export default async function showRows(): Promise<number> {
  await draw(ROWS)
  // Its letters load with the first list, and the browser clears that away: neither is part of the second.
  await document.fonts.ready
  await new Promise((next) => requestIdleCallback(next))
  return draw(ROWS)
}

async function draw(count: number): Promise<number> {
  const root = createRoot(document.body)
  const rows = Array.from({ length: count }, (_, row) =>
    createElement(Row, {
      key: row,
      lead: createElement(BankIcon),
      title: `Mayurgarh ${row}`,
      sub: '750 ml · 12 bottles',
      side: `₹${row * 100}`,
      chevron: true,
      onTap: () => {},
    }),
  )
  const start = performance.now()
  root.render(createElement(AppContext, { value: new App(testPlatform()) }, rows))
  await painted()
  const ms = performance.now() - start
  if (document.querySelectorAll('button').length !== count) throw new Error('The rows are not there')
  root.unmount()
  return ms
}

/** The first picture with the rows: a task that is posted while it is prepared. One more frame would be the next picture. */
async function painted() {
  const { port1, port2 } = new MessageChannel()
  await new Promise((next) => {
    port1.onmessage = next
    const look = () => (document.querySelector('button') ? port2.postMessage(undefined) : requestAnimationFrame(look))
    requestAnimationFrame(look)
  })
}
