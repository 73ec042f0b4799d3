/*
 * Fills a demo world with chat groups and hands each one to the caller's `add`. Every shop but the
 * skipped one gets a sales, a discussion and a cash group; `pasts`, looked up by profile and shop
 * id, gives some of them a history and a starting state. A second list holds the groups beside
 * these. A history is a count and a function that writes message n, so a long one needs no array.
 * Times are reckoned from one reading of the world's clock.
 */
import { addDays, businessToday } from '#core/time/businessDay.ts'
import { LAST_DEPOSIT } from '../cash/demoLedgers.ts'
import { demoId, whenAsked } from '../demo.ts'
import { fullName, People, type Person } from '../people/People.ts'
import { BALAJI } from '../people/tenants.ts'
import { type Shop, Shops } from '../shops/Shops.ts'
import type { World } from '../World.ts'
import { ChatMedia } from './ChatMedia.ts'
import { longStory, salesStory } from './demoStory.ts'
import { Group, type GroupForm, type NewMessage } from './Group.ts'
import { REVIEW_GROUP, reviewStory } from './reviewStory.ts'
import { toldSheets } from './toldSheets.ts'

const LONG_GROUP = 10_000

type Past = readonly NewMessage[]

const past = (messages: Past): GroupForm['past'] => pastOf(() => messages)
/**
 * The function is called again for each read of `count` and each `write`, and not before. Numbers
 * start at 1, so message 1 is at place 0. Spreading this object would run the getter at once;
 * passing it on whole keeps it waiting.
 */
const pastOf = (messages: () => Past): GroupForm['past'] => ({
  get count() {
    return messages().length
  },
  write: (seq) => messages()[seq - 1]!,
})

/** How many messages lie behind somebody who has missed so many of the others'. */
function sinceUnread(story: Past, person: Person, missed: number): number {
  // The places of the messages by somebody else, system messages included, since they have no
  // sender. The one `missed` from the end is the first not read, and the person's own messages
  // after it lie behind too. If place 3 of five is his own, the others are 0, 1, 2 and 4; two
  // missed gives place 2, and 5 - 2 = 3. `missed` has to lie between 1 and the number of the
  // others' messages.
  const others = story.flatMap(({ sender_id }, place) => (sender_id === person.id ? [] : [place]))
  return story.length - others.at(-missed)!
}

/** The groups of every shop but the seventh, which has none yet, and what people talk about beside them. */
export function demoGroups(world: World, add: (group: Group) => void): void {
  const now = world.clock.now()
  const people = world.get(People)
  const media = world.get(ChatMedia)
  const [owner, manager, salesman, second] = ['01', '03', '06', '07'].map((end) => people.known(`90000000${end}`)) as [
    Person,
    Person,
    Person,
    Person,
  ]
  const shops = world.get(Shops)
  // Taken by position, so the order of `shops.all` decides which shop gets which history. The
  // fifth and sixth are passed over here and get their groups without one.
  const [main, station, market, lake, , , ring] = shops.all as [Shop, Shop, Shop, Shop, Shop, Shop, Shop]
  const ago = (minutes: number) => new Date(now.getTime() - minutes * 60_000).toISOString()
  // `more` comes last, so it can replace the time or another field; the bank deposit sets its own
  // `created_at` that way.
  const say = (person: Person, minutes: number, body: string, more: NewMessage = {}): NewMessage => ({
    created_at: ago(minutes),
    sender_id: person.id,
    sender_name: fullName(person),
    body,
    ...more,
  })

  // Attachments are made under the id of their group, so each entry is a function that gets the id
  // from the loop below.
  const pasts: Record<string, (id: string) => Partial<GroupForm>> = {
    [`sales ${main.id}`]: (id) => {
      const sheets = toldSheets(world, main.id)
      const story = whenAsked(() => salesStory(id, { owner, manager, salesman, second }, { media, now, sheets }))
      // The manager has been away for a while.
      const unreadAtStart = (person: Person) => (person === manager ? sinceUnread(story(), manager, 120) : 3)
      return { past: pastOf(story), unreadAtStart }
    },
    [`sales ${station.id}`]: () => {
      // `longStory` works a message out from its number, so no list of 10,000 is built here. At
      // five minutes apart they reach back almost 35 days.
      const write = longStory([manager, owner, people.known('9000000008')], LONG_GROUP, now)
      return { past: { count: LONG_GROUP, write } }
    },
    [`sales ${market.id}`]: (id) => {
      const attachments = [media.drawn(id, demoId(`${id} page`), 'page-1.png')]
      return { past: past([say(manager, 90, '', { kind: 'image', attachments })]), unreadAtStart: 1 }
    },
    [`sales ${lake.id}`]: (id) => {
      const attachments = [media.typed(id, demoId(`${id} bill`), 'Gate pass 118.pdf')]
      return { past: past([say(manager, 200, '', { kind: 'file', attachments })]) }
    },
    [`discussion ${main.id}`]: () => ({
      pictureLimitKb: 100,
      past: past([say(owner, 700, 'Diwali ka stock kab tak mangwana hai?'), say(manager, 690, 'Is hafte ke andar')]),
    }),
    [`discussion ${station.id}`]: () => ({
      past: past([
        say(manager, 55, 'Naya fridge lag gaya'),
        say(owner, 50, 'Photo bhejo'),
        say(manager, 45, 'Bhejta hoon'),
      ]),
      unreadAtStart: 2,
      mutedAtStart: true,
    }),
    [`discussion ${market.id}`]: () => ({ past: past([say(owner, 1500, '', { hidden: true })]) }),
    [`cash ${main.id}`]: (id) => {
      // 42 × 500 + 10 × 200 + 35 × 100 = 21,000 + 2,000 + 3,500 = 26,500, the total in `params`.
      // Change one and the other has to follow.
      const denominations = { '500': 42, '200': 10, '100': 35 }
      const business_date = addDays(businessToday(now), -1)
      const receipt_id = demoId(`${id} count`)
      const params = { receipt_id, purpose: 'night', business_date, total_rupees: 26_500, denominations }
      const attachments = [media.drawn(id, demoId(`${id} slip`), 'slip.png')]
      const counted = {
        created_at: ago(600),
        kind: 'system',
        message_key: 'cash_count_recorded',
        metadata: { cash_count_receipt_id: receipt_id },
        params,
      }
      return {
        past: past([say(manager, 620, 'Aaj ki ginti', { kind: 'image', attachments }), counted]),
        imageLimitKb: 300,
      }
    },
  }

  shops.each((shop) => {
    if (shop.id === ring.id) return
    const isOfShop = (person: Person) => person.shopIds.includes(shop.id)
    const isOffice = (person: Person) => isOfShop(person) && person.role !== 'salesman'
    for (const [profile, name, belongs] of [
      ['sales', shop.name, isOfShop],
      ['discussion', 'Discussion', isOffice],
      ['cash', 'Cash', isOffice],
    ] as const) {
      // The review group below names the main shop's sales group by this same text, so both have
      // to change together.
      const id = demoId(`${profile} group of ${shop.id}`)
      const more = pasts[`${profile} ${shop.id}`]?.(id)
      add(new Group({ id, tenantId: shop.tenantId, name, kind: 'shop', shopId: shop.id, profile, belongs, ...more }))
    }
  })

  const lastDeposit = addDays(businessToday(now), -LAST_DEPOSIT.ago)
  const seven = shops.all.filter(({ tenantId }) => tenantId === BALAJI.id).map(({ id }) => id)
  const among = (...members: Person[]) => {
    const ids = new Set(members.map(({ id }) => id))
    return (person: Person) => ids.has(person.id)
  }
  const others: (Omit<GroupForm, 'id' | 'tenantId'> & { past: GroupForm['past'] })[] = [
    {
      name: 'Bank deposit',
      kind: 'shop',
      shopId: main.id,
      profile: 'bank_deposit',
      belongs: (person) => person.shopIds.includes(main.id) && person.role !== 'salesman',
      past: past([say(manager, 0, 'HDFC mein 45,000 jama', { created_at: `${lastDeposit}T13:10:00+05:30` })]),
    },
    {
      name: 'Review · Main Road',
      kind: 'shop',
      shopId: main.id,
      profile: 'ops_review',
      belongs: among(owner, manager, people.known('9000000002')),
      past: pastOf(whenAsked(() => reviewStory(REVIEW_GROUP, { owner, manager }, media, now))),
      policy: {
        processing_cards_allowed: true,
        processing_private_review: true,
        processing_source_group_id: demoId(`sales group of ${main.id}`),
      },
    },
    {
      name: 'Licence papers',
      kind: 'ops',
      createdBy: owner,
      createdAt: ago(40 * 24 * 60),
      belongs: among(owner, manager),
      past: past([say(owner, 500, 'PDFs only until this evening’s deadline')]),
      policy: { pdf_disabled_at: new Date(now.getTime() + 5 * 60_000).toISOString() },
    },
    {
      name: 'All shops · Orders',
      kind: 'ops',
      createdBy: owner,
      createdAt: ago(90 * 24 * 60),
      workspace: {
        scope: 'cluster',
        label: 'Orders',
        template: 'team_discussion',
        shop_ids: seven.slice(0, 3),
        revision: 1,
      },
      belongs: among(owner, manager, people.known('9000000002')),
      past: past([say(owner, 300, 'Order Friday tak final karna hai')]),
    },
    {
      name: '',
      kind: 'dm',
      belongs: among(manager, salesman),
      past: past([say(salesman, 30, 'Sir, kal chhutti chahiye')]),
    },
    { name: '', kind: 'dm', belongs: among(owner, manager), past: past([say(owner, 2000, 'Call me when free')]) },
  ]
  others.forEach((form, index) => {
    // The review's story is written for `REVIEW_GROUP`, so its group must have that id. The others
    // are named by their place in the list: an entry put in the middle changes the ids of those
    // after it.
    const id = form.profile === 'ops_review' ? REVIEW_GROUP : demoId(`group beside the shops ${index}`)
    add(new Group({ id, tenantId: BALAJI.id, ...form }))
  })
}
