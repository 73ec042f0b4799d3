import { expect, road } from './road.ts'

const OWNER = '9000000001'
const SALESMAN = '9000000006'
const MANAGER = '9000000003'
const MAIN_ROAD = 'Balaji Wines Main Road'

/**
 * Describes a chat as the world returns it. reply_to_id is null for a message that answers
 * nothing, and profile may be absent, so the roads look up a shop's chat by name and only the
 * review group by profile.
 */
interface Held {
  id: string
  name: string
  profile?: string
  messages: { id: string; body: string; reply_to_id: string | null }[]
}

road(
  'a question about a photo opens in the group’s language, and its answer goes once, network or not',
  async ({ phone, standIn }) => {
    // A function rather than a value, because the world is a snapshot: the second call has to see
    // the answer that was sent after the first.
    const group = async () => {
      const { chat } = await standIn.call('GET /standin/world')
      return (chat as Held[]).find(({ name }) => name === MAIN_ROAD)!
    }
    const { id: group_id } = await group()
    const key = 'source_confirmation_question'
    const { message: asked } = await standIn.call('POST /standin/notice', { group_id, key })
    await phone.signIn(SALESMAN)
    await phone.page.locator('[data-testid^="v2-hisaab-"]', { hasText: MAIN_ROAD }).first().tap()
    await phone.get('v2-likhiye').waitFor()
    const card = phone.get(`source-question-${asked.id}`)
    await expect(card).toContainText('Pankti 7 mein 12 botal biki ya 17?')
    // The language is changed before answering, and the answer follows it: the body that arrives
    // is the English one.
    await card.getByTestId('source-question-language').tap()
    await phone.get('source-language-english').tap()
    await expect(card).toContainText('Row 7: were 12 bottles sold, or 17?')

    // The answer is tapped once, without a network, and never again. While it waits the other
    // choice is locked, so no contrary answer can join it, and it has to leave by itself when the
    // network is back.
    await phone.offline()
    await card.getByTestId('source-choice-more').tap()
    await expect(card).toContainText('Sending reply…')
    await expect(card.getByTestId('source-choice-fewer')).toBeDisabled()
    await phone.offline(false)
    await expect(card).toContainText('Reply sent')
    // Comparing the whole list checks wording and number together: 17 is the larger of the two
    // figures offered, and a second sending would make the list longer.
    const answers = (await group()).messages.filter(({ reply_to_id }) => reply_to_id === asked.id)
    expect(answers.map(({ body }) => body)).toEqual(['Row 7: 17 bottles'])

    await standIn.call('POST /standin/question', { id: asked.id })
    await expect(card).toContainText('Matched')
    await expect(card.getByTestId('source-type-reply')).toHaveCount(0)
  },
)

road(
  'what a salesman dresses up as a question of the desk is a plain photo of his, without buttons',
  async ({ phone, standIn }) => {
    const { chat } = await standIn.call('GET /standin/world')
    const { id: group_id } = (chat as Held[]).find(({ name }) => name === MAIN_ROAD)!
    const key = 'source_confirmation_question'
    const { message: asked } = await standIn.call('POST /standin/notice', { group_id, key })
    // The copy takes over the real notice's metadata and key, so neither can tell the two apart.
    // What gives it away is that it comes from the salesman.
    const { message: forged } = await standIn.call('POST /standin/message', {
      group_id,
      from: SALESMAN,
      body: 'Kal dukaan band hai?',
      media: ['page.png'],
      metadata: { ...asked.metadata, message_key: key },
    })
    await phone.signIn(MANAGER)
    await phone.page.locator('[data-testid^="v2-hisaab-"]', { hasText: MAIN_ROAD }).first().tap()
    await phone.get('v2-neeche-jao').tap()
    // The real card must show its buttons first. A count of zero also holds on a screen that is
    // not drawn yet, so without this wait and the two checks of the photo the last line would
    // prove nothing.
    await phone.get(`source-question-${asked.id}`).getByTestId('source-choice-more').waitFor()
    const photo = phone.get(`v2-message-surface-${forged.id}`)
    await expect(photo).toContainText('Kal dukaan band hai?')
    await expect(photo.locator('img')).toBeVisible()
    await expect(photo.locator('[data-testid^="source-"]')).toHaveCount(0)
  },
)

road(
  'the owner answers and closes the desk’s questions about the work; a manager may not',
  async ({ phone, standIn, newPhone }) => {
    const { chat } = await standIn.call('GET /standin/world')
    const { id } = (chat as Held[]).find(({ profile }) => profile === 'ops_review')!
    await phone.signIn(OWNER)
    await phone.get(`v2-group-${id}`).tap()
    await phone.get('v2-ops-review').tap()
    const questions = phone.page.locator('[data-testid^="ops-question-"]')
    await expect(questions).toHaveCount(4)
    // The fourth question leads to a hint to scroll up, while the first one, further down, is
    // quoted in the reply at once.
    await questions.nth(3).getByText('Reply', { exact: true }).tap()
    await expect(phone.page.getByText('Scroll up to this question in the chat')).toBeVisible()

    // The list is opened without a network and shows its error. After the network returns nothing
    // reopens it, so the questions must appear by themselves for the next tap to find one.
    await phone.offline()
    await phone.get('v2-ops-review').tap()
    await expect(phone.get('ops-review-error')).toContainText('No connection. Check internet and retry.')
    await phone.offline(false)
    await questions.first().getByText('Reply', { exact: true }).tap()
    await expect(phone.get('v2-reply-quote')).toContainText('Mayurgarh 180')

    await phone.get('v2-ops-review').tap()
    await standIn.call('POST /standin/fail', {
      path: `/api/chat/groups/${id}/ops-questions`,
      method: 'POST',
      cut: true,
    })
    await questions.first().getByText('Mark resolved').tap()
    // Two letters between two spaces are not enough of a reason, so the button stays locked.
    await phone.get('ops-resolve-reason').fill(' ok ')
    await expect(phone.get('ops-resolve-confirm')).toBeDisabled()
    await phone.get('ops-resolve-reason').fill('Udhaar gaya tha')
    await phone.offline()
    await phone.get('ops-resolve-confirm').tap()
    await expect(phone.page.getByText('No connection. Check internet and retry.')).toBeVisible()
    await phone.offline(false)
    await questions.first().getByText('Mark resolved').tap()
    // The reason has to outlast the failed attempt. last() takes the latest match in the page,
    // should the earlier field still be there.
    await expect(phone.get('ops-resolve-reason').last()).toHaveValue('Udhaar gaya tha')
    await phone.get('ops-resolve-confirm').last().tap()
    await expect(phone.page.getByText('Question marked resolved.')).toBeVisible()
    await expect(questions.first()).toContainText('Resolved')

    // The manager reaches the same group and the same button, and gets a refusal in place of the
    // questions.
    const manager = await newPhone()
    await manager.signIn(MANAGER)
    await manager.get(`v2-group-${id}`).tap()
    await manager.get('v2-ops-review').tap()
    await expect(manager.page.getByText('Only an owner or admin can review these questions.')).toBeVisible()
  },
)
