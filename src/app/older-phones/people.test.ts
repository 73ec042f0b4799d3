/*
 * Opens the pages for people, shops and chat on phones that still hold what an older app kept, and
 * checks that it all comes back. Half-filled forms have to show their fields again, and things
 * waiting to be sent have to reach the backend’s world. `begin` and `ready` cover the two ways in
 * which a page gets hold of its kept state, and the kinds in the table build on them. Where
 * sending takes time, the kind moves the clock itself until the world shows the result.
 */
import { expect, vi } from 'vitest'
import { People } from '#backend/people/People.ts'
import { Shops } from '#backend/shops/Shops.ts'
import { AIFeedbackEntries } from '#classic/features/papers/ai-feedback/AIFeedbackEntries.ts'
import { ShopFormState } from '#classic/features/people/shops/ShopFormState.ts'
import { CallbackState } from '#classic/features/people/support/callbacks/CallbackState.ts'
import { NewTicketState } from '#classic/features/people/support/tickets/NewTicketState.ts'
import { UserFormState } from '#classic/features/people/team/UserFormState.ts'
import { settle } from '#core/testApp.ts'
import { ChatOutbox } from '#data/chat/chat/ChatOutbox.ts'
import { ChatTextDraft } from '#data/chat/chat/ChatTextDraft.ts'
import { salesGroup } from '#data/chat/chat/testShop.ts'
import { OfflineQueueService } from '#data/chat/offline-queue/OfflineQueueService.ts'
import { ShareInService } from '#data/chat/share-in/ShareInService.ts'
import { KeptTrays, keptPreviews } from '#data/papers/precheck/KeptTrays.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { PrivateGroupState } from '#features/chat/groups/PrivateGroupState.ts'
import { NewAccountState } from '#features/people/login/NewAccountState.ts'
import { V2LoginState } from '#features/people/login/V2LoginState.ts'
import { AddShopState } from '#features/people/shops/AddShopState.ts'
import { AddMemberState } from '#features/people/team/AddMemberState.ts'
import { sendGreetings } from '#unopened/chat/offline-queue/sendGreetings.ts'
import records from './people.jsonl?raw'
import { kind, type OlderPhone, olderPhones, timesIn } from './testOlderPhone.ts'

/**
 * For pages whose start() gives nothing to wait for: settle() lets the work it set off finish. The
 * type parameter keeps the page’s own type for `send`.
 */
const begin = async <State extends { start(): unknown }>(state: State): Promise<State> => {
  state.start()
  await settle()
  return state
}
const ready = async <State extends { entry: { ready: Promise<void> } }>(state: State): Promise<State> => {
  await state.entry.ready
  return state
}
const openShop = ({ app }: OlderPhone) => ready(new AddShopState(app))
const SHOP = { name: 'Balaji Wines Hill Top', address: 'Ring Road', licenseNumber: 'FL/9' }

const openGroup = async ({ app }: OlderPhone) => {
  // The session is restored before the page is made, so the page finds the signed-in person from
  // its first step.
  await app.get(AuthProvider).restoreSession()
  return begin(new PrivateGroupState(app))
}

olderPhones(records, {
  person: kind({
    // The name is read after isAuthenticated() has been waited for, as the fields of an object are
    // worked out in order.
    open: async ({ app }) => ({ isSignedIn: await app.session.isAuthenticated(), name: app.session.getUserName() }),
    shows: { isSignedIn: true, name: 'Vikram Rao' },
  }),
  'new account': kind({
    open: ({ app }) => {
      const login = new V2LoginState(app)
      // The phone number goes in before the page of the new account is made from this login.
      login.setPhone('9812345678')
      return begin(new NewAccountState(app, login))
    },
    shows: { ownerName: 'Asha', firmName: 'Asha Wines' },
  }),
  'new shop': kind({ open: openShop, shows: SHOP }),
  'new shop sent': kind({
    open: openShop,
    shows: SHOP,
    send: (form) => form.create(),
    // Counts all shops of the world, the ones it began with included, so only a change in the
    // number tells of a new one.
    booked: (world) => world.get(Shops).all.length,
    hasNoId: true,
  }),
  'older form of a shop': kind({
    open: async ({ app }) => {
      const form = new ShopFormState(app, undefined)
      await form.entry!.ready
      return form
    },
    shows: { typed: { name: 'Hill Top', address: 'Ring Road' } },
  }),
  'new member': kind({
    open: ({ app }) => begin(new AddMemberState(app)),
    shows: { form: { name: 'Ravi' }, phone: '9811111111' },
  }),
  'older form of a member': kind({
    open: async ({ app }) => {
      // Here the phone number comes back with +91 in front, while the newer form above shows the
      // bare ten digits.
      const form = new UserFormState(app)
      await form.entry!.ready
      return form
    },
    shows: { firstName: 'Ravi', salary: '9000', phone: '+919811111111', place: { role: 'salesman' } },
  }),
  'new group': kind({ open: openGroup, shows: { name: 'Godown', selectedMembers: { size: 1 } } }),
  'new group sent': kind({
    open: openGroup,
    shows: { name: 'Godown' },
    send: (form) => form.save(),
    booked: timesIn('"name":"Godown"'),
  }),
  callback: kind({
    open: ({ app }) => ready(new CallbackState(app)),
    shows: { reason: 'other', note: 'The till', mobile: '9000000006' },
  }),
  ticket: kind({
    open: ({ app }) => ready(new NewTicketState(app)),
    shows: { subject: 'A page', body: 'It is dark', priority: 'high' },
  }),
  messages: kind({
    open: async ({ app, clock, world }) => {
      await app.get(ChatOutbox).open()
      const sent = () => ({ text: timesIn('"body":"Stock is low"')(world), photo: timesIn('"body":"A page"')(world) })
      // The outbox sends as time passes, so each round moves the clock by a second and looks
      // again. A count of 0 keeps it waiting for both the text and the photo. A message sent twice
      // would end the wait too, but then the count is 2 and not the 1 that is expected.
      await vi.waitUntil(async () => {
        await clock.move(1000)
        return sent().text && sent().photo
      })
      return sent()
    },
    shows: { text: 1, photo: 1 },
  }),
  'message being written': kind({
    open: async ({ app }) => {
      const { id: groupId } = await salesGroup(app)
      const [tenantId, userId] = [app.session.getTenantId()!, app.session.getUserId()!]
      return new ChatTextDraft(app, { tenantId, userId, groupId }).read()
    },
    shows: { text: 'Half a' },
  }),
  'photos in a tray': kind({
    open: async ({ app }) => {
      const { id } = await salesGroup(app)
      // The two are kept apart: one photo was left in the tray itself and another in its preview,
      // and neither may turn up in the other.
      return { tray: await app.get(KeptTrays).left(id), preview: await keptPreviews(app).left(id) }
    },
    shows: { tray: ['picked/1.jpg'], preview: ['picked/2.jpg'] },
  }),
  'shared photo': kind({
    open: async ({ app }) => (await app.get(ShareInService).take())!.payload,
    shows: { text: 'Look', files: [{ name: 'a.jpg' }] },
    isSoon: true,
  }),
  greeting: kind({
    open: async ({ app, clock, world }) => {
      sendGreetings(app)
      await app.get(OfflineQueueService).recount()
      // This is the person in the backend’s world, not the phone’s copy, so the tag line appears
      // on it only when the greeting has really arrived. Each round moves the clock by five
      // seconds.
      const person = world.get(People).known('9000000003')
      await vi.waitUntil(async () => {
        await clock.move(5000)
        return person.tagLine
      })
      return person
    },
    shows: { tagLine: 'Namaste' },
  }),
  'opinion of the readings': kind({
    open: async ({ app }) => app.get(AIFeedbackEntries).read(),
    shows: [expect.stringContaining('Good')],
  }),
})
