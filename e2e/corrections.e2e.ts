import { rightAmount } from '../backend/corrections/pictures.ts'
import type { Phone } from './Phone.ts'
import { expect, road } from './road.ts'
import type { StandIn } from './StandIn.ts'

const [MANAGER, SALESMAN] = ['9000000003', '9000000006'] as const

/** The desk asks in the first shop's sales group. */
async function ask(standIn: StandIn, key: string) {
  const { chat } = await standIn.call('GET /standin/world')
  const { id: group_id } = chat.find(({ profile }: { profile?: string }) => profile === 'sales')
  return (await standIn.call('POST /standin/notice', { group_id, key })).message
}

async function reply(phone: Phone, messageId: string, words: string): Promise<string> {
  await phone.hold(phone.get(`v2-reply-target-${messageId}`), phone.get('v2-message-menu'))
  await phone.get('v2-reply-action').tap()
  await phone.get('v2-likhiye').fill(words)
  await phone.get('v2-bhejo').tap()
  // Its own id comes with the server's answer.
  const said = phone.page.locator('[data-testid^="v2-reply-target-"]', { hasText: words }).last()
  await expect(said).toHaveAttribute('data-testid', /-[0-9a-f]{12}$/)
  await expect(said.getByText(words, { exact: true })).toBeVisible()
  // Without its prefix the test id is the message's id, which is also the end of the review
  // button's id.
  return (await said.getAttribute('data-testid'))!.replace('v2-reply-target-', '')
}

road(
  'an answered amount is reviewed step by step, and a lost answer is confirmed once',
  async ({ phone, newPhone, standIn }) => {
    await phone.openSales(SALESMAN)
    const question = await ask(standIn, 'correction.amount_reply_requested')
    // Worked out from the notice's id by the backend's own function, so the road knows the right
    // amount without reading it from a picture.
    const right = rightAmount(question.metadata.notice_id, 7)
    const status = phone.get('correction-status')
    const open = async (words: string) => {
      const id = await reply(phone, question.id, words)
      await phone.get(`correction-review-${id}`).tap()
      await expect(phone.get('correction-human-answer')).toHaveText(words)
      return id
    }
    // One too much is enough to put the review on hold, and then there is no button to confirm
    // with.
    await open(String(right + 1))
    await phone.get('correction-preview').tap()
    await expect(status).toHaveText('On hold: not everything matches yet.')
    await expect(phone.get('correction-confirm')).toHaveCount(0)
    await phone.page.goBack()

    const answer = await open(String(right))
    await phone.get('correction-preview').waitFor()
    // Confirm appears once the preview has been answered. The second tap must not set it off, so
    // it has to be there still, ready to be pressed.
    await phone.doubleTap('correction-preview', 'correction-confirm')
    await expect(phone.get('correction-confirm')).toBeEnabled()
    // Ordered only now: previews use the same review, and the break is meant for the confirmation
    // that follows.
    await standIn.call('POST /standin/fail', {
      path: '/api/sales/smart-sale/correction-replies',
      method: 'POST',
      cut: true,
    })
    await phone.get('correction-confirm').tap()
    await expect(status).toHaveText('Not available right now. Load it again to see where it stands.')
    await phone.offline()
    await phone.get('correction-reload').tap()
    await expect(status).toContainText('Not available')
    await phone.offline(false)
    await phone.get('correction-reload').tap()
    // After the reload the review begins again at the preview, though a confirmation has already
    // been sent. Each tap waits for its button, so the loop also checks the order of the steps.
    for (const step of ['preview', 'confirm', 'load-image', 'image-confirm']) {
      await phone.get(`correction-${step}`).tap()
    }
    await expect(status).toHaveText('Your answer is with the desk. The sale has not changed yet.')
    const { correction_evidence } = await standIn.call('GET /standin/world')
    // A list must match in length as well, so the confirmation before the lost answer and the one
    // after it have left a single record.
    expect(correction_evidence).toMatchObject([{ reply_id: answer, amount: right, isPictureAccepted: true }])

    const manager = await newPhone()
    await manager.openSales(MANAGER)
    await manager.get('v2-neeche-jao').tap()
    // The reply has to be seen first. Otherwise the missing review button could just mean that the
    // chat hadn't loaded.
    await expect(manager.get(`v2-reply-target-${answer}`)).toBeVisible()
    await expect(manager.get(`correction-review-${answer}`)).toHaveCount(0)
  },
)

road(
  'a confirmed date goes to the server once: after a new reading, a lost answer and the end of the app',
  async ({ phone, standIn }) => {
    await phone.openSales(SALESMAN)
    const question = await ask(standIn, 'sale_date_needs_review')
    // The inner reply gives the date, and the outer one answers that reply with the salesman's
    // yes. It is the id of the yes that opens the review.
    const confirmation = await reply(phone, await reply(phone, question.id, '14/01/2026'), 'Sahi hai')
    // After its death the browser has another page.
    const confirm = () => phone.get('sale-date-confirm')
    const fail = () =>
      standIn.call('POST /standin/fail', {
        path: '/api/sales/smart-sale/date-confirmations',
        method: 'POST',
        cut: true,
      })
    const confirmed = async () => (await standIn.call('GET /standin/world')).confirmed_sale_dates
    await phone.get(`sale-date-review-${confirmation}`).tap()
    await phone.get('sale-date-load').tap()
    await confirm().tap()
    await phone.page.getByText('Cancel', { exact: true }).tap()
    await expect(phone.get('sale-date-yes')).toHaveCount(0)
    expect(await confirmed()).toEqual([])

    // The job is read anew after the review has loaded its source, so what the page holds is out
    // of date and the confirmation must be refused.
    await standIn.call('POST /standin/reread', { id: question.metadata.job_id })
    await confirm().tap()
    await phone.get('sale-date-yes').tap()
    await expect(phone.get('sale-date-error')).toHaveText(
      'The account or source changed. Reopen the current saved reply.',
    )
    expect(await confirmed()).toEqual([])
    // A refusal is a clear answer, so the button keeps its first wording. It speaks of a retry
    // only after a lost answer, when the outcome is unknown.
    await expect(confirm()).toHaveText('Confirm saved reply')

    await fail()
    await confirm().tap()
    await phone.get('sale-date-yes').tap()
    await expect(confirm()).toHaveText('Retry same saved confirmation')
    await phone.killBrowser()
    await phone.open()
    await phone.openSales()
    await phone.get(`sale-date-review-${confirmation}`).tap()
    await phone.get('sale-date-load').tap()
    // The browser was killed in between, so this wording can't come from the page's memory: the
    // open confirmation was stored.
    await expect(confirm()).toHaveText('Retry same saved confirmation')
    await confirm().tap()
    await phone.get('sale-date-yes').tap()
    await expect(phone.get('sale-date-result')).toContainText('Date confirmed; guarded recheck completed.')
    // One record after two sendings, with the day read first: 14/01/2026 has become 2026-01-14.
    expect(await confirmed()).toMatchObject([{ date: '2026-01-14' }])
  },
)

road('whoever signs out in another window leaves nothing of a review', async ({ phone, standIn }) => {
  await phone.openSales(SALESMAN)
  const question = await ask(standIn, 'correction.amount_reply_requested')
  const answer = await reply(phone, question.id, '1234')
  await phone.get(`correction-review-${answer}`).tap()
  await phone.get('correction-preview').waitFor()
  // The answer to the preview is held back for three seconds, so the sign-out comes while it is
  // under way.
  await standIn.call('POST /standin/delay', { path: '/api/sales/smart-sale/correction-replies', ms: 3000 })
  await phone.get('correction-preview').tap()
  await phone.signOutElsewhere()
  await expect(phone.get('v2-login-aage')).toBeVisible()
  // As long as the delay, so that the late answer has had its time to arrive. Only then do the
  // zero counts show that it brought nothing back.
  await phone.page.waitForTimeout(3000)
  await expect(phone.get('correction-human-answer')).toHaveCount(0)
  await expect(phone.get('correction-status')).toHaveCount(0)
})
