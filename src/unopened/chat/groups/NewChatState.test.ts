/*
 * Runs NewChatState against the backend that testApp sets up and compares its answers with the
 * groups held there. Requests are made to fail through `order`, to see that a group is still made
 * once and that its id is found. The last test checks who is offered for which purpose.
 */
import { expect, test, vi } from 'vitest'
import { Chats } from '#backend/chat/Chats.ts'
import { People } from '#backend/people/People.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { NewChatState } from './NewChatState.ts'

/**
 * Signs in and waits for the lists, so that a test begins with them loaded. `addTo` is the name of
 * a group, turned into its id here. `named` filters anew on each call and therefore sees groups
 * made later.
 */
async function newChat(addTo?: string) {
  const tools = testApp()
  await signIn(tools, '9000000003')
  const { groups } = tools.world.get(Chats)
  const state = new NewChatState(tools.app, addTo && groups.find(({ form }) => form.name === addTo)!.id)
  await state.known.load()
  const named = (name: string) => groups.filter(({ form }) => form.name === name)
  const idOf = (phone: string) => tools.world.get(People).known(phone).id
  return { ...tools, state, named, idOf }
}

test('a group whose making got no answer is made once, and a name in use is refused in the server’s words', async () => {
  const { state, order, named, idOf } = await newChat()
  state.show('byHand')
  state.setName(' Diwali ')
  state.toggle(idOf('9000000001'))
  await order('fail', { path: '/api/chat/groups', method: 'POST', cut: true })
  const id = await state.makeByHand()
  // An array of one id fails both when the group is missing and when a second one was made.
  // Finding it as "Diwali" also shows that the blanks were trimmed.
  expect(named('Diwali').map((group) => group.id)).toEqual([id])

  const other = new NewChatState((await newChat()).app)
  expect(other.making.saving.state).toBe('idle')
  const { state: again } = await newChat()
  again.setName('Licence papers')
  again.toggle(idOf('9000000001'))
  expect(await again.makeByHand()).toBeUndefined()
  expect(again.making.saving.refusal?.said).toBe('Another group has this name')
})

test('a group of a template is found by the name that its preview has told', async () => {
  const { state, order, named } = await newChat()
  const { templates = [], shops } = state.known.value!
  state.chooseTemplate(templates.find(({ key }) => key === 'shop_office')!)
  // Without a shop there is no preview for this template, hence no name to send, and the making
  // answers undefined.
  expect([state.preview, await state.makeFromTemplate()]).toEqual([undefined, undefined])
  state.chooseShop(shops[1]!.id)
  // Kept to show that the second choice puts another Load in its place.
  const late = state.preview
  state.chooseShop(shops[0]!.id)
  await vi.waitFor(() => expect(state.preview?.value?.name).toBe(`${shops[0]!.name} · Shop office`))
  expect(state.preview).not.toBe(late)
  await order('fail', { path: '/api/chat/groups', method: 'POST', cut: true })
  await order('fail', { path: '/api/chat/groups', method: 'GET', times: 2, status: 503 })
  // Nobody could look before it went: then it doesn't go.
  expect([await state.makeFromTemplate(), state.making.saving.state]).toEqual([undefined, 'refused'])
  // What this try answers isn't checked; whatever it came to, the next one must answer the id of
  // the one group.
  await state.makeFromTemplate()
  const id = await state.makeFromTemplate()
  expect(named(`${shops[0]!.name} · Shop office`).map((group) => group.id)).toEqual([id])
})

test('salesmen are written to and belong to no group; "all" are those in view', async () => {
  const { state } = await newChat()
  const isOffered = () => state.candidates.some(({ role }) => role === 'salesman')
  expect(isOffered()).toBe(true)
  state.show('byHand')
  expect(isOffered()).toBe(false)
  state.search(' ADMIN ')
  state.toggleAll()
  // One person was in view under the search, so one is chosen. Clearing the search brings the
  // others back, and `areAllChosen` turns false.
  state.search('')
  expect([state.selected.size, state.areAllChosen]).toEqual([1, false])

  const { state: adding, named } = await newChat('Licence papers')
  expect(adding.alreadyIn.map(({ role }) => role)).toEqual(['owner'])
  // The owner is a member already and no candidate, so he isn't among those chosen here.
  adding.toggleAll()
  expect(await adding.addPeople()).toBe(named('Licence papers')[0]!.id)
})
