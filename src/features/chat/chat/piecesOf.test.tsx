import { observer } from 'mobx-react-lite'
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { type NoticeGround, noticeOf } from '#backend/chat/notices.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import { readChatGroup } from '#data/chat/chat/ChatGroup.ts'
import { readChatMessage } from '#data/chat/chat/ChatMessage.ts'
import { V2Bubble } from '#kit/chat/bubble/V2Bubble.tsx'
import { testView } from '#kit/testView.tsx'
import { useApp } from '#l10n/useApp.ts'
import type { OpenGroup } from './OpenGroup.ts'
import { piecesOf } from './piecesOf.ts'

const uuid = (end: number) => `3f2b8c10-1111-4a2b-8c3d-${String(end).padStart(12, '0')}`
const about: NoticeGround = { day: '2026-03-05', source: { messageId: uuid(1), mediaId: uuid(2) }, id: () => uuid(3) }
const notice = (key: string, more: object = {}) =>
  readChatMessage(
    new JsonFields({ id: uuid(7), seq: 5, created_at: '2026-03-06T05:00:00Z', ...noticeOf(key, about), ...more }),
  )

const target = { groupId: 'g', shopId: 's' }
const open = (own: Partial<OpenGroup> = {}): OpenGroup =>
  ({
    group: readChatGroup(new JsonFields({ id: 'g', shop_id: 's', operational_profile: 'sales' })),
    role: 'manager',
    dayTarget: target,
    days: [],
    closeTarget: target,
    ...own,
  }) as OpenGroup

const Shown = observer(function Shown(given: { message: ReturnType<typeof notice>; group: OpenGroup }) {
  const pieces = piecesOf(given.message, given.group, useApp())
  return <V2Bubble message={given.message} myUserId="me" pieces={pieces} />
})

const photo = notice('photo_not_sale_sheet')
const waiting = notice('sale_posted', { body: 'मंज़ूरी बाक़ी', metadata: { record_id: 'sale' } })
const bill = notice('sale_needs_correction', { metadata: { problems: [{ issue_code: 'enter_bill' }] } })
const bank = readChatGroup(new JsonFields({ id: 'g', shop_id: 's', operational_profile: 'bank_deposit' }))

test.each([
  ['a photo', photo, open(), ['It is a purchase bill', 'Leave it']],
  [
    'a photo, where registers go somewhere',
    photo,
    open({ registerUpload: vi.fn() }),
    ['It is a register page', 'It is a purchase bill', 'Leave it'],
  ],
  ['a photo in a group whose day nobody closes', photo, open({ closeTarget: undefined }), []],
  ['a sheet that waits', waiting, open(), ['Open approval screen']],
  ['a sheet that waits, for a salesman', waiting, open({ role: 'salesman' }), []],
  ['a missing bill', bill, open(), ['Enter the bill for 5 March']],
  ['a report', notice('extraction_review_report'), open(), ['Open report']],
  ['a missing bill where none is taken', bill, open({ group: bank }), []],
])('below %s stands what can be done', async (_name, message, group, labels) => {
  testView(<Shown message={message} group={group} />)
  await expect.element(page.getByRole('article')).toBeVisible()
  expect(
    page
      .getByRole('button')
      .elements()
      .map((button) => button.textContent),
  ).toEqual(labels)
})

test('a photo that is left needs no sorting any more, also when its row comes back', async () => {
  const group = open()
  const { redraw } = testView(<Shown message={photo} group={group} />)
  await page.getByText('Leave it').click()
  expect(page.getByRole('button').elements()).toEqual([])
  redraw(<Shown key="again" message={photo} group={group} />)
  expect(page.getByRole('button').elements()).toEqual([])
})
