/*
 * Follows a text from the field to the outbox, through full disks, restarts, quick taps and a
 * change of user. The phone is offline, so a sent message can still be read from the outbox.
 * `openGroup` stands for entering the group and `open` for starting the app again; between them
 * only what was stored carries over, as each entry builds a new composer and reply target.
 */
import { expect, test, vi } from 'vitest'
import { JsonFields } from '#core/json/JsonFields.ts'
import { signIn, testApp } from '#core/testApp.ts'
import { readChatMessage } from '#data/chat/chat/ChatMessage.ts'
import { ChatOutbox } from '#data/chat/chat/ChatOutbox.ts'
import { testConnectivity } from '#platform/connectivity/testConnectivity.ts'
import { Composer } from './Composer.ts'
import { ReplyTarget } from './ReplyTarget.ts'

const message = (id: string) => readChatMessage(new JsonFields({ id, group_id: 'g', seq: 1 }))

/** Without a network, so that all that was sent still waits. */
async function phone() {
  const connectivity = testConnectivity()
  const tools = testApp({ connectivity })
  await signIn(tools, '9000000006')
  // The network goes only after the sign-in, and before anything is sent.
  connectivity.become('none')
  const open = async (app = tools.app, group = 'g') => {
    const reply = new ReplyTarget()
    const composer = new Composer(app, group, reply)
    // `write` saves nothing while a draft is being restored, so the tests get the composer when
    // that is over.
    await composer.restore()
    return { composer, reply }
  }
  const waiting = (app = tools.app) => app.get(ChatOutbox).waiting('g')
  return { ...tools, openGroup: open, waiting }
}

test('a text goes once, whatever is tapped, and what is typed meanwhile stays', async () => {
  const { openGroup, waiting } = await phone()
  const { composer, reply } = await openGroup()
  composer.write(' the goods have come ')
  reply.choose(message('m1'))
  // The first call sets `busy` before it waits for anything, so the second returns at once.
  const sending = [composer.send(), composer.send()]
  // The field still begins with the text that was sent, its last space included. That part is cut
  // off when the outbox has it, and "and the bill" remains.
  composer.write(' the goods have come and the bill')
  reply.choose(message('m2'))
  await Promise.all(sending)
  expect(waiting().map(({ body, replyToId }) => [body, replyToId])).toEqual([['the goods have come', 'm1']])
  expect([composer.text, reply.message?.id]).toEqual(['and the bill', 'm2'])
})

test('a text that the phone can’t take stays in the field with its target, and goes when tried again', async () => {
  const { app, openGroup, waiting } = await phone()
  const { composer, reply } = await openGroup()
  // Fails once, then works as usual.
  const enqueue = vi.spyOn(app.get(ChatOutbox), 'enqueue').mockRejectedValueOnce(new Error('No room'))
  composer.write('hello')
  reply.choose(message('m1'))
  await composer.send()
  expect([composer.text, composer.failed, composer.busy, reply.message?.id]).toEqual(['hello', true, false, 'm1'])
  // The text hasn't changed since the failure, so the second try carries the same client id.
  await composer.send()
  expect([composer.text, composer.failed, reply.message, waiting().length]).toEqual(['', false, undefined, 1])
  expect(enqueue).toHaveBeenCalledTimes(2)
})

test('whoever sends and leaves at once finds an empty field, also when the page dies in between', async () => {
  const { app, open, openGroup, waiting } = await phone()
  for (let time = 1; time <= 10; time++) {
    const { composer } = await openGroup()
    expect(composer.text).toBe('')
    composer.write(`text ${time}`)
    // Not awaited: the composer of the next round restores while this message may still be on its
    // way.
    void composer.send()
  }
  await openGroup()
  expect(waiting()).toHaveLength(10)

  const { composer } = await openGroup()
  composer.write('the last one')
  const box = app.platform.boxes.open('chat_text_drafts')
  // `write` doesn't wait for the disk. The draft has to be there before the writes are blocked, or
  // there would be nothing to find after the restart.
  await vi.waitFor(async () => expect(await box.keys()).toHaveLength(2))
  // The page is gone before the draft is.
  vi.spyOn(box, 'putAll').mockImplementation(() => new Promise(() => {}))
  // Would hang here if `send` waited for the write that never ends.
  await composer.send()
  vi.restoreAllMocks()
  const restarted = open()
  // The draft is still on the disk, but the outbox knows its client id, so it isn't brought back
  // into the field.
  const again = await openGroup(restarted)
  expect([again.composer.text, waiting(restarted).at(-1)?.body]).toEqual(['', 'the last one'])
})

test('who sends, comes back and writes on at once finds his new words once, and sends them once', async () => {
  const { app, openGroup, waiting } = await phone()
  const { composer } = await openGroup()
  const disk = Promise.withResolvers<void>()
  const outbox = app.get(ChatOutbox)
  const enqueue = outbox.enqueue.bind(outbox)
  // Holds the first message back until `disk` resolves, so that the second composer starts in
  // between.
  vi.spyOn(outbox, 'enqueue').mockImplementationOnce((message) => disk.promise.then(() => enqueue(message)))
  composer.write('first')
  const sending = composer.send()
  // Built by hand, because `openGroup` would wait for the restore, and the typing has to happen
  // during it.
  const again = new Composer(app, 'g', new ReplyTarget())
  const restoring = again.restore()
  again.write('sec')
  again.write('second')
  disk.resolve()
  await Promise.all([sending, restoring])
  // Had the draft been brought back too, "first" would stand on a line above "second".
  expect(again.text).toBe('second')
  await again.send()
  expect([again.text, ...waiting().map(({ body }) => body)]).toEqual(['', 'first', 'second'])
  expect((await openGroup()).composer.text).toBe('')
})

test('half an answer comes back with what it answers, and is sent as its answer', async () => {
  const { open, openGroup, waiting } = await phone()
  const { composer, reply } = await openGroup()
  reply.choose(message('question'))
  composer.write('1250')
  const restarted = open()
  const again = await openGroup(restarted)
  // The draft keeps only the id of the answered message, so the id is what can be compared after a
  // restart.
  expect([again.composer.text, again.reply.messageId]).toEqual(['1250', 'question'])
  await again.composer.send()
  expect(waiting(restarted).map(({ replyToId }) => replyToId)).toEqual(['question'])
  expect(again.reply.messageId).toBeUndefined()
})

test('an answered message that is still to come goes with the text that was left for it', async () => {
  const { open, openGroup, waiting } = await phone()
  const restart = async () => {
    const { composer, reply } = await openGroup()
    reply.choose(message('question'))
    composer.write('1250')
    const app = open()
    return { app, ...(await openGroup(app)) }
  }
  const emptied = await restart()
  // Emptying the field also drops the answered id that came from the draft; the next words are no
  // longer an answer.
  emptied.composer.write('')
  emptied.composer.write('good morning')
  expect(emptied.reply.messageId).toBeUndefined()

  const { app, composer, reply } = await restart()
  const sending = composer.send()
  // The answered message turns up while its answer is being sent. It must not stay behind as the
  // target of the next text.
  reply.choose(message('question'))
  await sending
  expect([reply.messageId, ...waiting(app).map(({ replyToId }) => replyToId)]).toEqual([undefined, 'question'])
})

test('half a text waits for its writer in its group, and words from elsewhere stand behind it', async () => {
  const { app, open, openGroup, ...tools } = await phone()
  const first = await openGroup()
  first.composer.write('half a te')
  // The composer doesn't watch the session itself: whoever owns it has to call `leave` when the
  // user changes.
  app.session.onChange(() => first.composer.leave())
  const restarted = open()
  expect((await openGroup(restarted, 'other')).composer.text).toBe('')
  const { composer } = await openGroup(restarted)
  await composer.add('shared')
  // `add` waits for the restore first, so the shared words come second, on a new line.
  expect(composer.text).toBe('half a te\nshared')
  await signIn({ ...tools, app }, '9000000007')
  // Drafts are kept by tenant, user and group. The open field was emptied by `leave`, and the new
  // one finds nothing for this user.
  expect([first.composer.text, (await openGroup()).composer.text]).toEqual(['', ''])
  await signIn({ ...tools, app }, '9000000006')
  expect((await openGroup()).composer.text).toBe('half a te\nshared')
})
