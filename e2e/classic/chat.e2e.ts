import type { Phone } from '../Phone.ts'
import { expect, road } from '../road.ts'

const PAGE = '/gallery.html?phone#OlderChat.older'
const [MANAGER, SALESMAN] = ['9000000003', '9000000006'] as const

interface Held {
  id: string
  name: string
  profile?: string
  /**
   * A deleted message stays in this list with `hidden` set, so its length tells how many were
   * written.
   */
  messages: { body: string; hidden: boolean }[]
}

async function openPage(phone: Phone, door: string, groupId?: string) {
  // The same address with another mark would load nothing.
  await phone.open('about:blank')
  await phone.page.goto(PAGE)
  await phone.get(`older-chat-${door}`).tap()
  if (groupId) await phone.get(`older-pick-${groupId}`).tap()
}

/**
 * Looks only inside the list of messages, so the same words elsewhere on the page don't count.
 */
const said = (phone: Phone, words: string) => phone.get('v2-chat-suchi').getByText(words)

road(
  'the classic chat and the newer one are the same chat: read, written, deleted once, and searched',
  async ({ phone, standIn, newPhone }) => {
    // Asked anew at each call, because the steps between change what the server holds.
    const chats = async (): Promise<Held[]> => (await standIn.call('GET /standin/world')).chat
    const group = (await chats()).find(({ name }) => name === 'Balaji Wines Main Road')!
    await phone.signIn(MANAGER)
    await openPage(phone, 'list')
    // Has to be seen before the group is opened, as reading it takes the badge away; the inbox is
    // checked for that later.
    await expect(phone.get(`older-unread-${group.id}`)).toHaveText('99+')
    await phone.get(`older-chat-${group.id}`).tap()
    await expect(phone.page.getByText('yahan se naye message')).toBeInViewport()
    await phone.get('v2-neeche-jao').tap()

    const colleague = await newPhone()
    await colleague.signIn(SALESMAN)
    await openPage(colleague, 'classic', group.id)
    // The colleague must be in the chat before the manager types, or the typing line could come
    // and go unseen.
    await colleague.get('older-write').waitFor()
    await phone.get('older-write').fill('Kal 21 peti')
    await expect(colleague.get('older-chat-status')).toHaveText('Vikram Rao likh raha hai…')
    await phone.get('bhejo').tap()
    await expect(said(colleague, 'Kal 21 peti')).toBeVisible()

    // Hiding concerns one phone: the words leave the colleague's list and stay in the manager's.
    // The message is somebody else's, so the menu offers no deletion.
    await colleague.hold(said(colleague, 'Kal 21 peti'), colleague.get('older-menu-hide'))
    await expect(colleague.get('older-menu-delete')).toHaveCount(0)
    await colleague.get('older-menu-hide').tap()
    await expect(said(colleague, 'Kal 21 peti')).toHaveCount(0)
    await expect(said(phone, 'Kal 21 peti')).toBeVisible()

    // Ordered after the message was sent, so that it is the deletion that meets the cut.
    await standIn.call('POST /standin/fail', { path: '/api/chat/messages', method: 'POST', cut: true })
    await phone.hold(said(phone, 'Kal 21 peti'), phone.get('older-menu-delete'))
    await phone.get('older-menu-delete').tap()
    for (const one of [phone, colleague]) {
      await expect(said(one, 'Kal 21 peti')).toHaveCount(0)
      await expect(one.get('v2-chat-suchi').getByText('Ye message hata diya gaya').last()).toBeVisible()
    }
    // One entry, and hidden: a second message would make the list longer, and a deletion that
    // wasn't kept would give `[false]`.
    expect((await chats()).find(({ id }) => id === group.id)!.messages.map(({ hidden }) => hidden)).toEqual([true])

    await phone.get('older-write').fill('half written')
    // The draft has to be kept before the page is loaded anew, or the field would come back empty.
    await phone.remembers('half written')
    await phone.open()
    // The row is waited for first, since a page that is still empty has no badge either.
    await phone.get('v2-inbox-scroll').getByText('Balaji Wines Main Road').first().waitFor()
    await expect(phone.page.getByText('99+')).toHaveCount(0)
    await openPage(phone, 'classic', group.id)
    await expect(phone.get('older-write')).toHaveValue('half written')

    const long = (await chats()).find(({ name }) => name === 'Balaji Wines Station Road')!
    await openPage(phone, 'classic', long.id)
    // The number stands in brackets in the message, so `find(1234)` looks for "(1234)" and not for
    // longer numbers that contain it.
    const find = async (seq: number) => {
      await phone.get('older-chat-find').tap()
      await phone.get('older-search').fill(`(${seq})`)
      await phone.get(`older-hit-${seq}`).tap()
    }
    await find(9850)
    await expect(phone.get('v2-chat-suchi').getByText('(9850)')).toBeInViewport()
    // This hit lies too far back to be brought into view, so a notice asks to scroll further up.
    await find(1234)
    await expect(phone.page.getByText('Wo message upar hai — thoda aur scroll kijiye')).toBeVisible()
  },
)

road(
  'a record group takes slips and answers, and whoever leaves a group ends where there is something to see',
  async ({ phone, standIn }) => {
    const chats = async (): Promise<Held[]> => (await standIn.call('GET /standin/world')).chat
    const talk = (await chats()).find(({ profile }) => profile === 'discussion')!
    await phone.signIn(MANAGER)
    // The numbered lines become the options: `parcha-option-2` is "2) Station Road".
    const body = 'Q12 · Parcha 118 · Gate pass\nKaunsi dukaan ka hai?\n1) Main Road\n2) Station Road'
    await standIn.call('POST /standin/message', { group_id: talk.id, from: 'desk', body })
    await openPage(phone, 'record', talk.id)
    await phone.get('parcha-option-2').tap()
    await expect(phone.get('parcha-option-2')).toHaveAttribute('aria-pressed', 'true')
    await expect(phone.get('v2-chat-suchi').getByText('Faisla')).toBeVisible()
    // The wait starts before the taps, because an event that fires earlier would be missed.
    const chosen = phone.page.waitForEvent('filechooser')
    await phone.get('photo-dalo').tap()
    await phone.get('srot-file').tap()
    await (await chosen).setFiles({ name: 'bill.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4') })
    await phone.get('preview-bhejo').tap()
    await expect(phone.get('v2-chat-suchi').getByText('bill.pdf')).toBeVisible()

    await openPage(phone, 'list')
    await phone.get('older-new-chat').tap()
    await phone.get('new-chat-template').tap()
    await phone.get('new-chat-template-firm_office').tap()
    await phone.get('new-chat-preview').waitFor()
    await standIn.call('POST /standin/fail', { path: '/api/chat/groups', method: 'POST', cut: true })
    await phone.get('new-chat-make').tap()
    await phone.get('older-chat-info').tap()
    // Two groups of this name would mean that the cut request was repeated as a new one.
    const made = (await chats()).filter(({ name }) => name === 'Office')
    expect(made).toHaveLength(1)

    await phone.get('older-rename').tap()
    await phone.get('older-name-reason').fill('Daftar')
    await phone.get('older-name').tap()
    await expect(phone.get('older-info-name')).toHaveText('Daftar')
    await phone.get('older-leave').tap()
    await phone.get('older-leave-yes').tap()
    // The list must be there before a missing row in it proves anything.
    await expect(phone.get('older-chats')).toBeVisible()
    await expect(phone.get(`older-chat-${made[0]!.id}`)).toHaveCount(0)
  },
)
