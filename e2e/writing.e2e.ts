import { writeFile } from 'node:fs/promises'
import type { Phone } from './Phone.ts'
import { expect, patient, road } from './road.ts'
import type { StandIn } from './StandIn.ts'

const MANAGER = '9000000003'
const SALESMAN = '9000000006'

interface Held {
  body: string
  reply_to_id: string | null
  attachments: { name: string }[]
  metadata: { album_index?: number; album_count?: number }
}

/** What came into the direct chat of manager and salesman since the start. */
async function arrived(standIn: StandIn): Promise<Held[]> {
  const { chat } = await standIn.call('GET /standin/world')
  const groups = chat as { name: string; profile?: string; messages: Held[] }[]
  // A group with neither name nor profile counts as the direct chat. The messages keep their
  // order, which the comparison at the end of the first road relies on.
  return groups.filter(({ name, profile }) => !name && !profile).flatMap(({ messages }) => messages)
}

/** In the chat itself: the list below it tells the last words, too. */
const said = (phone: Phone, words: string) => phone.get('v2-chat-suchi').getByText(words)

/** Nothing that is written leaves the phone. */
const cutOff = (phone: Phone) =>
  phone.page.route('**/api/chat/**', (call) => (call.request().method() === 'POST' ? call.abort() : call.continue()))

async function openChat(phone: Phone) {
  await phone.page.locator('[data-testid^="v2-group-"]', { hasText: 'Vikram Rao' }).first().tap()
  await expect(phone.get('v2-likhiye')).toBeVisible()
}

/** The phone kills the app, and its user opens the chat again. */
async function comeBack(phone: Phone) {
  await phone.killBrowser()
  // The block belongs to one page and is lost with the browser, so it is set anew. It has to stand
  // before the app opens, or a message still waiting could go out during the start.
  await cutOff(phone)
  await phone.open()
  await openChat(phone)
}

async function photos(phone: Phone, count: number): Promise<string[]> {
  // Drawn inside the browser, because Node has no canvas. Only plain data can come back from
  // there, hence strings in base64 and not the pictures themselves.
  const drawn = await phone.page.evaluate((count) => {
    const canvas = Object.assign(document.createElement('canvas'), { width: 900, height: 1200 })
    const paper = canvas.getContext('2d')!
    return Array.from({ length: count }, (_, at) => {
      // Each page gets a colour of its own: for three photos the hues are 0, 70 and 140.
      paper.fillStyle = `hsl(${at * 70} 60% 70%)`
      paper.fillRect(0, 0, 900, 1200)
      // A data URL has its type before the comma and the base64 after it; only the second part may
      // go into the file.
      return canvas.toDataURL('image/jpeg').split(',')[1]!
    })
  }, count)
  return Promise.all(
    drawn.map(async (photo, at) => {
      const path = `/tmp/writing-page-${at + 1}.jpg`
      await writeFile(path, photo, 'base64')
      return path
    }),
  )
}

road(
  'a text, an answer and an album written without a network arrive once, though the app dies at each step',
  async ({ phone, standIn }) => {
    await phone.signIn(SALESMAN)
    // Only POSTs are aborted, so the chats and their messages can still be read while nothing
    // written gets out.
    await cutOff(phone)
    await phone.open()
    await openChat(phone)
    // After its death the app stands in another page.
    const field = () => phone.get('v2-likhiye')

    await field().fill('half a text')
    await phone.remembers('half a text')
    await comeBack(phone)
    await expect(field()).toHaveValue('half a text')
    await phone.get('v2-bhejo').tap()
    await expect(said(phone, 'half a text')).toBeVisible()
    await comeBack(phone)
    await expect(said(phone, 'half a text')).toBeVisible()
    // Once sent, the text must stand in the chat and no longer in the field, or the user could
    // send it twice.
    await expect(field()).toHaveValue('')

    await phone.hold(said(phone, 'Sir, kal chhutti chahiye'), phone.get('v2-message-menu'))
    await phone.get('v2-reply-action').tap()
    await expect(phone.get('v2-reply-quote')).toContainText('Sir, kal chhutti chahiye')
    await field().fill('an answer')
    await phone.get('v2-bhejo').tap()
    await expect(phone.get('v2-reply-quote')).toHaveCount(0)
    await comeBack(phone)

    await phone.get('v2-photo').tap()
    // The waiting starts before the tap and is awaited after it. Begun later, it could miss a
    // chooser that had opened already.
    const chooser = phone.page.waitForEvent('filechooser')
    await phone.get('v2-srot-gallery').tap()
    await (await chooser).setFiles(await photos(phone, 3))
    // Its second half removes no second photo.
    await phone.get('preview-hatao').dblclick()
    await phone.get('preview-caption').fill('two pages')
    // Three photos less one leave two. Had the double tap removed a photo with each half, the
    // heading would read 1/1.
    await expect(phone.page.getByRole('heading', { name: '1/2' })).toBeVisible()
    await phone.remembers('two pages')
    await comeBack(phone)
    await expect(phone.get('preview-caption')).toHaveValue('two pages')
    await phone.get('preview-bhejo').tap()
    await expect(phone.get('chat-media-preview')).toHaveCount(0)
    await phone.killBrowser()

    // The server does its work, and its answers are lost.
    await standIn.call('POST /standin/fail', { path: '/api/chat/groups', method: 'POST', times: 3, cut: true })
    await phone.open()
    // Four messages are due: the text, the answer and one for each of the two photos.
    await expect.poll(async () => (await arrived(standIn)).length, { timeout: patient(60_000) }).toBe(4)
    await openChat(phone)
    await expect(phone.page.locator('[data-testid^="photo-delivery-"]')).toHaveCount(0, { timeout: patient(60_000) })
    // Read afresh once no photo is under way any more, so that a fifth message, repeated after a
    // lost answer, would spoil the comparison.
    const messages = (await arrived(standIn)).map(({ body, reply_to_id, attachments, metadata }) => ({
      body,
      isAnswer: reply_to_id !== null,
      photos: attachments.length,
      place: metadata.album_index,
    }))
    // toEqual passes over keys that are undefined, so the two texts, which have no album_index,
    // need no place here. The caption goes with the first photo alone.
    expect(messages).toEqual([
      { body: 'half a text', isAnswer: false, photos: 0 },
      { body: 'an answer', isAnswer: true, photos: 0 },
      { body: 'two pages', isAnswer: false, photos: 1, place: 0 },
      { body: '', isAnswer: false, photos: 1, place: 1 },
    ])
  },
)

road('a text belongs to its writer and its group, and a sent one is never found again', async ({ phone }) => {
  await phone.signIn(SALESMAN)
  await openChat(phone)
  const field = phone.get('v2-likhiye')
  // Whether the click or the way back wins differs from one time to the next, so ten rounds give
  // both a chance.
  for (let time = 1; time <= 10; time++) {
    const text = `text ${time}`
    await field.fill(text)
    await phone.get('v2-bhejo').click()
    await phone.page.goBack()
    await expect(field).toHaveCount(0)
    await openChat(phone)
    // A click that met the page on its way out has sent nothing, and then the text has to stand there still.
    await expect(async () => {
      // The chat and the field are read one after the other and may disagree for a moment. toPass
      // repeats both reads until they fit together.
      const isSent = (await said(phone, text).count()) > 0
      expect(await field.inputValue()).toBe(isSent ? '' : text)
    }).toPass()
  }
  await field.fill('')
  await field.fill('not yet')
  await phone.page.goBack()
  await expect(field).toHaveCount(0)
  await phone.page.locator('[data-testid^="v2-hisaab-"]').tap()
  // The text left unsent in the direct chat must not turn up in the field of another one.
  await expect(field).toHaveValue('')
})

road('a manager sends a PDF, and the group stops taking them while he chooses', async ({ phone, standIn }) => {
  await phone.signIn(MANAGER)
  await phone.page.getByText('Licence papers').first().tap()
  await phone.get('v2-photo').tap()
  const chooser = phone.page.waitForEvent('filechooser')
  await phone.get('v2-srot-file').tap()
  const buffer = Buffer.from('%PDF-1.4 bill')
  await (await chooser).setFiles({ name: 'दैनिक बिक्री.pdf', mimeType: 'application/pdf', buffer })
  await phone.get('preview-bhejo').tap()
  await expect(said(phone, 'दैनिक').first()).toBeVisible()

  const { chat } = await standIn.call('GET /standin/world')
  const { id } = chat.find(({ name }: { name: string }) => name === 'Licence papers')
  // The order matters: first the permission goes, then the answer that tells of it is slowed by
  // 2.5 seconds. Without the delay the entry for files might vanish before the test has seen it.
  await standIn.call('POST /standin/group', { group_id: id, pdf_controls: { manual_pdf_allowed: false } })
  // The phone hears of it when the sheet is open already.
  await standIn.call('POST /standin/delay', { path: `/api/chat/groups/${id}/capabilities`, ms: 2500 })
  await phone.get('v2-photo').tap()
  await expect(phone.get('v2-srot-file')).toBeVisible()
  await expect(phone.get('v2-srot-file')).toHaveCount(0)
  // Shows that the one entry has gone and not the whole sheet.
  await expect(phone.get('v2-srot-gallery')).toBeVisible()
})
