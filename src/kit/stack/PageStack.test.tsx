/*
 * Drives the shared `pageStack` in a browser, with its history, focus and pointer events, and
 * checks what the user sees and what the opener of a layer is told. Most tests draw a page, open
 * layers over it through `showSheet`, `push` or `add`, and wait until the DOM,
 * `history.state.layers` or `answers` has settled. These three outlive a single test, so
 * `afterEach` closes what is open and waits for the history before the next one begins. Two tests
 * work with a `BackSteps` of their own instead of a drawn page.
 */
import { type ReactNode, useState } from 'react'
import { afterEach, expect, onTestFinished, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { askSure } from '#classic/kit/forms/askSure.tsx'
import { nextTask } from '#core/async/nextTask.ts'
import { painted } from '#core/async/painted.ts'
import { testView } from '#kit/testView.tsx'
import { V2SearchField } from '../controls/SearchField.tsx'
import { PageFoot } from '../layout/PageFoot.tsx'
import { BackSteps } from './BackSteps.ts'
import { confirm } from './confirm.tsx'
import { Loaded } from './Door.ts'
import { layerView } from './layerView.ts'
import { open } from './open.tsx'
import { pageStack } from './PageStack.ts'
import { showSheet } from './showSheet.ts'
import { snack } from './snack.ts'
import { useBusy } from './useLayer.ts'

/**
 * Read before a test changes the path, so that the one that goes to `/elsewhere` can put it back.
 */
const path = location.pathname
/**
 * Pairs of the opener's name and its answer, in the order in which the answers come.
 */
const answers: unknown[] = []

/**
 * The index is the level: the button at level 1 stands in layer 1 and opens layer 2.
 */
const names = ['the page', 'layer 1', 'layer 2', 'layer 3']
const Opener = ({ level }: { level: number }) => {
  const ask = () => showSheet<string>((close) => <Sheet level={level + 1} close={close} />)
  return (
    <button type="button" onClick={async () => answers.push([names[level], await ask()])}>
      open from {names[level]}
    </button>
  )
}
const Sheet = ({ level, close }: { level: number; close: (answer?: string) => void }) => (
  <>
    <button type="button" onClick={() => close('done')}>
      answer
    </button>
    <Opener level={level} />
  </>
)
/**
 * `back` refuses a busy layer. `closeAll` still ends it, because `close` doesn't ask `mayClose`.
 */
const Busy = () => {
  useBusy(true)
  return 'saving'
}
/**
 * Its field stays after sending and only becomes empty, while the one in `Answer` leaves the page
 * with its text still in it.
 */
const Line = () => {
  const [text, write] = useState('')
  return (
    <>
      <input aria-label="message" value={text} onChange={({ target }) => write(target.value)} />
      <button type="button" onClick={() => write('')}>
        send
      </button>
    </>
  )
}
const Answer = () => {
  const [isSaved, save] = useState(false)
  return isSaved ? (
    'saved'
  ) : (
    <>
      {/* biome-ignore lint/a11y/noAutofocus: as in most sheets */}
      <input aria-label="count" autoFocus />
      <button type="button" onClick={() => save(true)}>
        save
      </button>
    </>
  )
}
const start = () => testView(<Opener level={0} />)
const opener = (name: string) => page.getByRole('button', { name: `open from ${name}` })
const openThree = async () => {
  await userEvent.click(opener('the page'))
  await userEvent.click(opener('layer 1'))
  await userEvent.click(opener('layer 2'))
  // The history follows the stack in its own time. A step back before the third entry is there
  // would start from the wrong place.
  await vi.waitFor(() => expect(history.state?.layers).toBe(3))
}

afterEach(async () => {
  pageStack.closeAll()
  // Steps back are made asynchronously; without the wait they could land in the next test. A state
  // without `layers` counts as 0.
  await vi.waitFor(() => expect(history.state?.layers ?? 0).toBe(0))
  // Emptied after the wait, since the layers closed above still push their `undefined`, and in
  // place, since each `Opener` holds this same array.
  answers.length = 0
})

test.each([
  ['the browser goes back', () => history.back()],
  ['Escape is pressed', () => userEvent.keyboard('{Escape}')],
])('when %s, only the top layer closes, and the focus returns to what opened it', async (_, back) => {
  start()
  await openThree()
  // These are the openers, not the layers that close: when layer 3 goes, the button in layer 2
  // gets the focus and hears `undefined`.
  for (const name of ['layer 2', 'layer 1', 'the page']) {
    await back()
    await expect.element(opener(name)).toHaveFocus()
    await vi.waitFor(() => expect(answers.at(-1)).toEqual([name, undefined]))
  }
  // Three layers, three answers: no opener has heard twice.
  expect(answers).toHaveLength(3)
})

test('«back» on a page that is just closing leaves the one below it open', async () => {
  start()
  await openThree()
  // Closes the top layer during the very step back that is meant for it. Of three layers two must
  // stay; counting the step twice would leave one.
  addEventListener('popstate', () => pageStack.close(pageStack.open.at(-1)!), { once: true })
  history.back()
  await vi.waitFor(() => expect(pageStack.open).toHaveLength(2))
  // The wait above ends as soon as the count is 2. A second close that comes late would only show
  // after this.
  await painted()
  await painted()
  expect(pageStack.open).toHaveLength(2)
})

test('a page takes the focus once it has its name, also when its screen comes late', async () => {
  const heard: unknown[] = []
  // Notes the name at the moment of the focus. A dialog focused before its title is there would
  // add an entry without that name, and the lists below wouldn't match.
  const hear = ({ target }: FocusEvent) => target instanceof HTMLDialogElement && heard.push(target.ariaLabel)
  addEventListener('focusin', hear)
  onTestFinished(() => removeEventListener('focusin', hear))
  start()
  void pageStack.push({ as: 'page', content: () => <h1>At once</h1> })
  await vi.waitFor(() => expect(heard).toEqual(['At once']))
  // Held open by the test, so the sheet can be on the screen while its content is still missing.
  const file = Promise.withResolvers<{ default: () => ReactNode }>()
  void open({ name: 'late', as: 'sheet', shape: {}, screen: new Loaded(() => file.promise) })
  await expect.element(page.getByRole('dialog').nth(1)).toBeVisible()
  file.resolve({ default: () => <h2>Late</h2> })
  await vi.waitFor(() => expect(heard).toEqual(['At once', 'Late']))
})

test('a page has the focus once what it opened at once has gone', async () => {
  start()
  void pageStack.push({ as: 'page', content: () => <h1>Sale</h1> })
  void showSheet(() => <h2>Which shop?</h2>)
  await expect.element(page.getByRole('dialog', { name: 'Which shop?' })).toHaveFocus()
  // No control in the page opened the sheet, so the dialog of the page itself has to take the
  // focus.
  pageStack.back()
  await expect.element(page.getByRole('dialog', { name: 'Sale' })).toHaveFocus()
})

test('a field keeps the focus when the page below its sheet comes after it', async () => {
  start()
  void pageStack.push({ as: 'page', content: () => <h1>Sale</h1> })
  void showSheet(() => (
    <>
      <h2>How many?</h2>
      <input ref={(field) => field?.focus()} />
    </>
  ))
  // Makes sure that the page below has been drawn; before that, the check of the focus would prove
  // nothing.
  await expect.element(page.getByText('Sale')).toBeInTheDocument()
  await expect.element(page.getByRole('textbox')).toHaveFocus()
})

test('a busy layer stays, also when the browser closes it without asking', async () => {
  start()
  void showSheet(() => <Busy />)
  await expect.element(page.getByText('saving')).toBeVisible()
  history.back()
  // The browser has gone a step back although the layer refused, so the history must be brought up
  // to 1 again.
  await vi.waitFor(() => expect(history.state?.layers).toBe(1))
  // Goes past `pageStack`, where the entry is still open, so the dialog has to be shown again.
  document.querySelector<HTMLDialogElement>('dialog[open]')?.close()
  await vi.waitFor(() => expect(document.querySelector('dialog[open]')).not.toBeNull())
  await expect.element(page.getByText('saving')).toBeVisible()
})

test('the second half of a double tap reaches neither what has just opened nor what a closing layer uncovers', async () => {
  const tapped = vi.fn()
  // The button fills the screen, so both halves of a double tap hit whatever lies on top at that
  // moment.
  const everywhere = (name: string, act: () => void) => {
    const tap = () => {
      tapped(name)
      act()
    }
    return (
      <button type="button" style={{ position: 'fixed', inset: 0 }} onClick={tap}>
        {name}
      </button>
    )
  }
  const ask = () => void showSheet((close) => everywhere('yes', close), { heights: [1] })
  testView(everywhere('ask', ask))
  // The first one waits for its code.
  ask()
  // Closes the sheet opened above with a single click. Its code has come by then, so the next one
  // opens without that delay.
  await userEvent.click(page.getByText('yes'))
  await userEvent.dblClick(page.getByText('ask'))
  await userEvent.dblClick(page.getByText('yes'))
  // Five clicks were made, 1 + 2 + 2, and three count: the second half of each double tap is lost.
  expect(tapped.mock.calls.flat()).toEqual(['yes', 'ask', 'yes'])
})

test.each(['page', 'dialog'] as const)('nor does it reach a %s that a closing layer uncovers', async (as) => {
  const tapped = vi.fn()
  const everywhere = (name: string, act = () => {}) => (
    <button
      type="button"
      style={{ position: 'fixed', inset: 0 }}
      onClick={() => {
        tapped(name)
        act()
      }}
    >
      {name}
    </button>
  )
  start()
  void pageStack.push({ as, content: () => everywhere('send') })
  await expect.element(page.getByText('send')).toBeVisible()
  void showSheet((close) => everywhere('done', close), { heights: [1] })
  // With pauses of 20 ms the second click falls within the 320 ms for which a closed layer remains
  // in `entries`.
  await userEvent.click(page.getByText('done'), { clickCount: 2, delay: 20 })
  expect(tapped.mock.calls.flat()).toEqual(['done'])
  // The protection must end by itself: a later tap reaches the page again.
  await userEvent.click(page.getByText('send'))
  expect(tapped.mock.calls.flat()).toEqual(['done', 'send'])
})

test('a page that comes back takes no tap under the same finger, but can be scrolled beside it', async () => {
  start()
  const list = <p style={{ position: 'fixed', inset: 0 }}>list</p>
  void pageStack.push({ as: 'page', content: () => list })
  await expect.element(page.getByText('list')).toBeVisible()
  // `add` and not `push`, because the entry itself is needed to close it below.
  const above = pageStack.add({ as: 'page', content: () => 'One of them' })
  await expect.element(page.getByText('One of them')).toBeVisible()
  // Tells where the finger is, before the layer closes.
  dispatchEvent(new PointerEvent('pointerdown', { clientX: 100, clientY: 100 }))
  pageStack.close(above)
  await painted()
  // Stops each animation at 100 ms, so the result doesn't depend on how fast the machine draws.
  for (const animation of document.getAnimations()) {
    animation.pause()
    animation.currentTime = 100
  }
  // The list fills the screen, so another element at a point means that the list is covered there.
  // At y = 100, under the finger, it must be; at y = 200 it must not.
  const isFree = (y: number) => document.elementFromPoint(100, y)?.tagName === 'P'
  expect([isFree(100), isFree(200)]).toEqual([false, true])
})

const yes = <button type="button">Yes</button>
const showForm = (form: ReactNode) => pageStack.push({ as: 'page', content: () => form })
const question = { title: 'Approve it?', yes: 'Yes', no: 'No' }
test.each([
  ['a dialog', () => confirm(question)],
  ['a sheet', () => confirm({ ...question, as: 'sheet' })],
  ['a dialog that saves', () => askSure({ ...question, testId: 'yes', save: async () => 'saved' })],
  ['a sheet that saves', () => askSure({ ...question, as: 'sheet', testId: 'yes', save: async () => 'saved' })],
  ['the foot of a page', () => showForm(<PageFoot>{yes}</PageFoot>)],
])('a slow double tap answers no question in %s, which nobody has read yet', async (_, ask) => {
  start()
  void ask()
  const yes = page.getByRole('button', { name: 'Yes' })
  await expect.element(yes).toBeVisible()
  // Puts all animations at the given time and asks what a tap on the middle of the button would
  // hit. The button is measured afterwards, as an animation may have moved it; `contains` also
  // accepts an element inside it.
  const takesTaps = (ms: number) => {
    for (const animation of document.getAnimations()) {
      animation.pause()
      animation.currentTime = ms
    }
    const { x, y, width, height } = yes.element().getBoundingClientRect()
    return yes.element().contains(document.elementFromPoint(x + width / 2, y + height / 2))
  }
  // Taps must begin to count somewhere after 450 ms and no later than 501 ms.
  expect(takesTaps(450)).toBe(false)
  expect(takesTaps(501)).toBe(true)
})

test('a double tap opens a page once', async () => {
  const content = () => <h1>Sale</h1>
  testView(
    <button type="button" onClick={() => void pageStack.push({ as: 'page', content })}>
      open
    </button>,
  )
  // With the code already there, the second click meets a layer that doesn't have to wait for it.
  await layerView.load()
  const button = page.getByText('open').element() as HTMLElement
  button.click()
  await nextTask()
  // It would take the focus away from the button, to which it returns.
  expect(button.dispatchEvent(new MouseEvent('mousedown', { bubbles: true, cancelable: true }))).toBe(false)
  button.click()
  // Two clicks, but one layer: a second page would make it 2.
  expect(pageStack.depth).toBe(1)
  await expect.element(page.getByRole('dialog', { name: 'Sale' })).toHaveFocus()
})

test('whoever gets an answer may enter another path at once', async () => {
  start()
  const asked = showSheet<string>((close) => <Sheet level={1} close={close} />)
  await userEvent.click(page.getByRole('button', { name: 'answer' }))
  // `close` gives the answer only after `steps.keep` has settled, so no step back is still under
  // way when the path changes.
  expect(await asked).toBe('done')
  history.pushState(null, '', '/elsewhere')
  // Long enough for a late step back to undo it.
  await new Promise((resolve) => setTimeout(resolve, 100))
  expect(location.pathname).toBe('/elsewhere')
  history.replaceState(null, '', path)
})

test('all layers close when the path below changes, and their openers hear of it', async () => {
  const { redraw } = start()
  await openThree()
  // The new path makes the view call `closeAll`. It closes the lowest layer, and with it the two
  // above, so all three openers get an answer.
  redraw('another page', '/elsewhere')
  await vi.waitFor(() => expect(answers).toHaveLength(3))
  await expect.element(page.getByText('another page')).toBeVisible()
})

test('steps left over from before a reload are taken back', async () => {
  // History entries outlive a reload, but the stack starts empty. These two stand for such
  // leftovers.
  history.pushState({ layers: 1 }, '')
  history.pushState({ layers: 2 }, '')
  const steps = new BackSteps({ back: () => {}, left: () => {} })
  await steps.keep(0)
  expect(history.state?.layers).toBeUndefined()
  steps.stop()
})

test('a notice stands on the top layer, where it can be tapped, and a new one takes its place', async () => {
  start()
  snack('first')
  void showSheet(() => 'a sheet')
  const undo = vi.fn()
  snack('second', { tone: 'error', action: { label: 'undo', onTap: undo } })
  await userEvent.click(page.getByRole('button', { name: 'undo' }))
  expect(undo).toHaveBeenCalledOnce()
  await expect.element(page.getByText('first')).not.toBeInTheDocument()
})

test('what stands above everything can be tapped over each layer, and after it', async () => {
  const hangUp = vi.fn()
  const tap = () => userEvent.click(page.getByRole('button', { name: 'hang up' }))
  const strip = (
    <button type="button" style={{ position: 'fixed', top: 0 }} onClick={hangUp}>
      hang up
    </button>
  )
  start().redraw('the page', '', strip)
  await tap()
  void showSheet(() => 'a sheet')
  await expect.element(page.getByText('a sheet')).toBeVisible()
  await tap()
  pageStack.closeAll()
  // Waits for `entries` and not `open`: a closed layer is still drawn until it is removed.
  await vi.waitFor(() => expect(pageStack.entries).toEqual([]))
  await tap()
  expect(hangUp).toHaveBeenCalledTimes(3)
})

test('a step back that the browser makes late closes nothing that was opened meanwhile', async () => {
  const back = vi.fn()
  const steps = new BackSteps({ back, left: () => {} })
  await steps.keep(1)
  // While `go` does nothing, the step that `keep(0)` asks for isn't made. The `history.back()`
  // further down plays that late step, after a layer has been opened again.
  const go = vi.spyOn(history, 'go').mockImplementation(() => {})
  await steps.keep(0)
  go.mockRestore()
  await steps.keep(1)
  history.back()
  await new Promise((resolve) => addEventListener('popstate', resolve, { once: true }))
  expect(back).not.toHaveBeenCalled()
  expect(history.state?.layers).toBe(1)
  // This one is the user's own step, and has to be passed on exactly once.
  history.back()
  await vi.waitFor(() => expect(back).toHaveBeenCalledTimes(1))
  await steps.keep(0)
  steps.stop()
})

test('what is typed counts as unsaved, but for a search, until it is sent', async () => {
  start()
  const fields = (
    <>
      <V2SearchField hint="search" value="" onChange={() => {}} />
      <Line />
      <Answer />
    </>
  )
  const entry = pageStack.add({ as: 'page', content: () => fields })
  const press = (name: string) => page.getByRole('button', { name, exact: true }).click()
  // Two ways to be done: `save` takes the field away, `send` empties it.
  for (const [field, button] of [
    ['count', 'save'],
    ['message', 'send'],
  ] as const) {
    await page.getByLabelText(field).fill('12')
    expect(entry.isUnsaved, field).toBe(true)
    await press(button)
    expect(entry.isUnsaved, button).toBe(false)
  }
  // Comes last, when the others no longer count, so only the search could make this true.
  await page.getByLabelText('search').fill('x')
  expect(entry.isUnsaved).toBe(false)
})
