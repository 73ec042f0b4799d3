/*
 * Plays whole stories against the chat routes, with a fresh World built for each test so that
 * nothing written in one is seen in another. People sign in on test phones, and what they may see,
 * count or open is read from the answers to their calls. The cases cover paging and repeated
 * sends, unread counts and refusals, a direct chat whose other side is switched off, and pictures
 * fetched by address.
 */
import { expect, test } from 'vitest'
import { looksLikeImage } from '#core/photos/imageHeader.ts'
import { People } from '../people/People.ts'
import { testPhone } from '../testPhone.ts'
import { World } from '../World.ts'

/**
 * Signs the numbers in one after another, so phones stand in the order given. The groups are those
 * the first phone is shown: a test that needs `sales` must name a member of that shop's group
 * first, otherwise it is undefined.
 */
async function people(...numbers: string[]) {
  const world = new World()
  const phones = []
  for (const number of numbers) {
    const phone = testPhone(world, `dev_${number}`)
    await phone.signIn(number)
    phones.push(phone)
  }
  const { groups } = (await phones[0]!.call('GET /api/chat/groups')).json
  return {
    world,
    phones,
    groups,
    sales: groups.find(({ name }: { name: string }) => name === 'Balaji Wines Main Road'),
  }
}

test('pages end where the group ends, and a repeat of a message is the same message', async () => {
  const { phones, groups } = await people('9000000003')
  const [manager] = phones as [ReturnType<typeof testPhone>]
  const long = groups.find((group: { last_seq: number }) => group.last_seq === 10_000)
  // An empty page has no first or last message, and the `?.` turns that into undefined instead of
  // an error.
  const page = async (query: string) => {
    const { json } = await manager.call(`GET /api/chat/groups/${long.id}/messages?${query}`)
    return [json.messages[0]?.seq, json.messages.at(-1)?.seq, json.has_older, json.has_more]
  }
  // Zero asks for the newest page, not for the beginning: 10,000 - 50 + 1 = 9951. From 9700 on,
  // the page runs forward, and 200 messages end at 9900 with a hundred still to come.
  expect(await page('since_seq=0&limit=50')).toEqual([9951, 10_000, true, true])
  expect(await page('since_seq=9700&limit=200')).toEqual([9701, 9900, undefined, true])
  expect(await page('since_seq=10000&limit=200')).toEqual([undefined, undefined, undefined, false])
  expect(await page('before_seq=21&limit=40')).toEqual([1, 20, undefined, false])

  const text = { client_msg_id: crypto.randomUUID(), body: 'Hello' }
  const first = await manager.call(`POST /api/chat/groups/${long.id}/messages`, text)
  // The same object goes out twice, so both sends carry one client_msg_id. A second message would
  // have taken seq 10,002, and the answers would differ.
  const again = await manager.call(`POST /api/chat/groups/${long.id}/messages`, text)
  expect(first.json.message.seq).toBe(10_001)
  expect(again.json).toEqual(first.json)
})

test('everybody sees only his own groups, with what is new in them', async () => {
  const { phones, sales } = await people('9000000003', '9000000006', '9000000010')
  const [manager, salesman, stranger] = phones
  const listOf = async (phone = manager) => (await phone!.call('GET /api/chat/groups')).json.groups
  const before = (await listOf(salesman)).find((group: { id: string }) => group.id === sales.id)
  await manager!.call(`POST /api/chat/groups/${sales.id}/messages`, { client_msg_id: 'a', body: 'New' })
  const after = (await listOf(salesman)).find((group: { id: string }) => group.id === sales.id)
  // Measured against the count taken before, so the test holds whatever number of unread messages
  // the group starts with.
  expect([after.unread, after.last_body]).toEqual([before.unread + 1, 'New'])
  // What he wrote may have waited on his phone meanwhile, and says nothing of what he has read.
  await salesman!.call(`POST /api/chat/groups/${sales.id}/messages`, { client_msg_id: 'b', body: 'Own' })
  const answered = (await listOf(salesman)).find((group: { id: string }) => group.id === sales.id)
  expect([answered.unread, answered.last_body]).toEqual([after.unread, 'Own'])
  expect((await listOf(salesman)).map((group: { kind: string }) => group.kind)).toEqual(['shop', 'dm'])
  for (const call of ['messages', 'receipts', 'info']) {
    expect((await stranger!.call(`GET /api/chat/groups/${sales.id}/${call}`)).status).toBe(403)
  }
  // His own list still has groups in it: the 403s above come from not belonging to this one, not
  // from a failed sign-in.
  expect((await stranger!.call('GET /api/chat/groups')).json.groups).toHaveLength(3)
})

test('the chat with somebody who is switched off keeps his name, and is there when he is back', async () => {
  const { world, phones } = await people('9000000001')
  const [owner] = phones as [ReturnType<typeof testPhone>]
  const manager = world.get(People).known('9000000003')
  const open = async () => (await owner.call('POST /api/chat/dm', { user_id: manager.id })).json.group_id
  const id = await open()
  const isActive = (is_active: boolean) => owner.call(`PUT /api/admin/users/${manager.id}`, { is_active })
  await isActive(false)
  const { groups } = (await owner.call('GET /api/chat/groups')).json
  expect(groups.find((group: { id: string }) => group.id === id).name).toBe('Vikram Rao')
  await isActive(true)
  // Opening the chat again must find the same group, not make a second one for the same two
  // people.
  expect(await open()).toBe(id)
})

test('a picture is for its members, and is one', async () => {
  const { world, phones, sales } = await people('9000000003', '9000000010')
  const from = '9000000006'
  const sent = await phones[0]!.call('POST /standin/message', { group_id: sales.id, from, media: ['a.png', 'b.pdf'] })
  const [page, bill] = sent.json.message.attachments
  const get = (path: string, phone = phones[0]) => {
    const headers = { Authorization: `Bearer ${phone!.token}` }
    // Goes to the world directly because the answer is bytes, with the phone's token set by hand.
    return world.fetch(new Request(`http://localhost${path}`, { headers }))
  }
  const isPicture = async (path: string) => looksLikeImage(new Uint8Array(await (await get(path)).arrayBuffer()))
  const files = [page.url, page.thumb_url ?? `${page.url}/thumb`, bill.thumb_url, bill.url]
  // The bill's preview is a picture, while the bill itself is a PDF, hence the single false at the
  // end.
  expect(await Promise.all(files.map(isPicture))).toEqual([true, true, true, false])
  expect((await get(page.url, phones[1])).status).toBe(403)
})
