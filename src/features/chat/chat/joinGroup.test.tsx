import { observable, runInAction } from 'mobx'
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { signIn, testApp } from '#core/testApp.ts'
import { salesGroup } from '#data/chat/chat/testShop.ts'
import { CalculatorIcon } from '#kit/icons.ts'
import { open } from '#kit/stack/open.tsx'
import { pageStack } from '#kit/stack/PageStack.ts'
import { testView } from '#kit/testView.tsx'
import type { JoinGroup } from './OpenGroup.ts'
import { groupScreen } from './screens.ts'

const subject = vi.hoisted(() => ({ join: (() => ({})) as JoinGroup, ended: 0 }))

vi.mock('./joinGroup.ts', () => ({
  joinGroup: (...given: Parameters<JoinGroup>) => [{ name: 'cash', ...subject.join(...given) }],
}))

/** The manager's sales group on the screen, with one subject in it. */
async function group(join: JoinGroup) {
  subject.join = join
  const { platform, world } = testApp()
  const { app } = testView(null, platform)
  await signIn({ app, world }, '9000000003')
  const sales = await salesGroup(app)
  void open(groupScreen, { group: sales, hisaabWala: true })
  await expect.element(page.getByRole('log')).toBeVisible()
}

test('a subject’s tile opens its panel, and who goes back closes that before the group', async () => {
  const panel = observable({ isOpen: false })
  const show = (isOpen: boolean) => runInAction(() => Object.assign(panel, { isOpen }))
  await group(() => ({
    source: () => ({ id: 'count', Icon: CalculatorIcon, label: 'Count', onPick: () => show(true) }),
    button: { at: -1, draw: () => <i>{panel.isOpen ? 'counting' : 'idle'}</i> },
    panel: () => panel.isOpen && { view: 'the notes', leave: () => show(false) },
  }))
  for (const leave of [pageStack.back, () => page.getByRole('button', { name: 'Back' }).click()]) {
    await expect.element(page.getByText('idle')).toBeVisible()
    await page.getByRole('button', { name: /^Attach/ }).click()
    await page.getByTestId('v2-srot-count').last().click()
    await expect.element(page.getByText('the notes')).toBeVisible()
    await expect.element(page.getByText('counting')).toBeVisible()
    await leave()
    await expect.element(page.getByText('the notes')).not.toBeInTheDocument()
    expect(pageStack.top?.door).toBe(groupScreen)
  }
})

test('what a subject runs in a group begins once, and ends with the group', async () => {
  const [begun, ended] = [vi.fn(), vi.fn()]
  await group(({ messages }) => ({
    start: () => {
      begun(messages.length)
      return ended
    },
  }))
  // A few pictures after the messages.
  await vi.waitFor(() => expect(begun).toHaveBeenCalledTimes(1))
  expect(ended).not.toHaveBeenCalled()
  pageStack.closeAll()
  await vi.waitFor(() => expect(ended).toHaveBeenCalledTimes(1))
  expect(begun).toHaveBeenCalledTimes(1)
})
