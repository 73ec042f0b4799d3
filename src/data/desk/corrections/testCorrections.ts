import { Chats } from '#backend/chat/Chats.ts'
import type { Message } from '#backend/chat/Group.ts'
import { People } from '#backend/people/People.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { readChatMessage } from '#data/chat/chat/ChatMessage.ts'

type Json = Record<string, unknown>

/** Somebody of the demo world in his sales group, and a server whose next answers a test can spoil. */
export async function testCorrections(phone: string) {
  const all = testApp()
  await signIn(all, phone)
  const { world, platform, order } = all
  const answered = platform.fetch
  let spoil: ((json: Json, headers: Headers) => void) | undefined
  let spoiltPath = ''
  platform.fetch = async (request, onSent) => {
    const answer = await answered(request, onSent)
    const isJson = answer.headers.get('Content-Type')?.startsWith('application/json')
    if (!spoil || !answer.ok || !isJson || !request.url.includes(spoiltPath)) return answer
    const json = await answer.json()
    const headers = new Headers(answer.headers)
    headers.delete('Content-Length')
    spoil(json, headers)
    return new Response(JSON.stringify(json), { headers })
  }
  const chats = world.get(Chats)
  const group = chats.groups.find(({ form }) => form.profile === 'sales')!
  const me = world.get(People).known(phone)
  const read = (message: Message) => readChatMessage(new JsonFields(message as unknown as Json))
  return {
    ...all,
    // opened after the line was wrapped
    app: all.open(),
    group,
    me,
    read,
    /** The group as its members hold it. */
    held: () => {
      const messages = group.messages.map(read)
      return { messages, messageWithId: (id: string) => messages.find((message) => message.id === id) }
    },
    /** The desk asks, about the newest page of the group. */
    ask: async (key: string) => {
      await order('notice', { group_id: group.id, key })
      return group.messages.at(-1)!
    },
    say: (body: string, to: Message) =>
      chats.post(group, { kind: 'text', body, sender_id: me.id, sender_name: me.phone, reply_to_id: to.id }),
    /** The code with which the step fails while its answers are spoilt so. */
    codeWith: async (change: typeof spoil, step: () => Promise<unknown>, path = '/smart-sale/') => {
      spoil = change
      spoiltPath = path
      try {
        return await step().then(
          () => 'taken',
          ({ code }) => code,
        )
      } finally {
        spoil = undefined
      }
    },
  }
}

/** The object below "data" at that path, to be changed. */
export const inside = (json: Json, ...names: string[]): Json =>
  ['data', ...names].reduce((at, name) => at[name] as Json, json)
