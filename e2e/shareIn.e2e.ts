/*
 * Shares photos, words and documents with the installed app and follows them into a chat. share()
 * sends the form of a gallery page as another app would. Two helpers then look at both ends:
 * keptFiles() lists what still lies in the phone's file storage, and arrived() what has reached a
 * chat on the server. Together they show that a thing came once and left no copy behind.
 */
import { readFile } from 'node:fs/promises'
import type { Phone } from './Phone.ts'
import { expect, patient, installedRoad as road } from './road.ts'
import type { StandIn } from './StandIn.ts'

const MANAGER = '9000000003'
const SALESMAN = '9000000006'

/**
 * Just the part of a message that arrived() reads; the server's answer is cast to it, not checked.
 */
interface Held {
  body: string
  attachments: { name: string }[]
}

/**
 * The bytes are those of a real picture, so it can be shown. The name is free, which lets a road
 * tell its files apart.
 */
const photo = async (name: string) => ({ name, mimeType: 'image/png', buffer: await readFile('public/icon-512.png') })
const pdf = { name: 'Bill.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4 bill') }
const word = { name: 'Rates.docx', mimeType: 'application/msword', buffer: Buffer.from('rates') }

/** The home puts the app on the phone, a little later; the login doesn't. */
const untilInstalled = (phone: Phone) => phone.page.evaluate(async () => void (await navigator.serviceWorker.ready))

/** As another app does, through the phone's share sheet. */
async function share(phone: Phone, files: { name: string; mimeType: string; buffer: Buffer }[], text = '') {
  await untilInstalled(phone)
  await phone.open('/gallery.html?phone#ShareIn')
  // An active worker need not have this page yet, so that is waited for separately before the form
  // is sent.
  await expect.poll(() => phone.page.evaluate(() => Boolean(navigator.serviceWorker.controller))).toBe(true)
  // An empty list leaves the field without files, which makes a share of words alone.
  await phone.get('share-files').setInputFiles(files)
  await phone.get('share-text').fill(text)
  await phone.get('share-send').tap()
}

/** The words and files that came into any chat with such a file. */
async function arrived(standIn: StandIn, names: readonly string[]) {
  const { chat } = await standIn.call('GET /standin/world')
  // Gives one body for each message, however many of its files match, so a message that was sent
  // twice shows up as one entry more. Names are compared by their start: 'shared-' finds both
  // shared-a.png and shared-b.png.
  return (chat as { messages: Held[] }[])
    .flatMap(({ messages }) => messages)
    .filter(({ attachments }) => attachments.some(({ name }) => names.some((one) => name.startsWith(one))))
    .map(({ body }) => body)
}

/** What other apps have given, as far as it still lies on the phone. */
const keptFiles = (phone: Phone) =>
  phone.page.evaluate(async () => {
    const names: string[] = []
    const read = async (folder: FileSystemDirectoryHandle) => {
      // Goes down through all folders below, so a file is found at whatever depth it was put.
      for await (const one of folder.values()) {
        if (one.kind === 'file') names.push(one.name)
        else await read(one as FileSystemDirectoryHandle)
      }
    }
    // Both folders are made if they are missing. A phone that has never been given anything then
    // yields an empty list and no error.
    const files = await (await navigator.storage.getDirectory()).getDirectoryHandle('files', { create: true })
    await read(await files.getDirectoryHandle('share_in', { create: true }))
    return names
  })

const groups = (phone: Phone) => phone.page.locator('[data-testid^="share-group-"]')
const shownPhotos = (phone: Phone) => phone.get('share-incoming').locator('img')

road('photos and words go from another app into a group, once, after a look', async ({ phone, standIn }) => {
  await phone.signIn(MANAGER)
  await share(phone, [await photo('shared-a.png'), await photo('shared-b.png'), word], 'Bill of today')
  // Three files were given but two are counted: the third is named below among those that don't
  // come.
  await expect(phone.page.getByRole('heading', { name: 'Send 2 files' })).toBeVisible()
  await expect(shownPhotos(phone)).toHaveCount(2)
  await expect(phone.get('share-not-coming')).toContainText('Rates.docx — ')
  await expect(phone.page.locator('[data-testid^="share-dukaan-"]').first()).toBeVisible()

  await phone.page.reload()
  // After a reload the share is still there, so it doesn't live in the page alone.
  await expect(shownPhotos(phone)).toHaveCount(2)
  await phone.get('share-search').fill('nonsense')
  await expect(phone.get('share-none')).toBeVisible()
  // Capitals, though the shop's name is written otherwise: the search doesn't mind the case.
  await phone.get('share-search').fill('MAIN ROAD')
  // Two calls are cut off, so the choice of a group has to outlast more than one lost answer.
  await standIn.call('POST /standin/fail', { path: '/api/chat/groups', method: 'POST', times: 2, cut: true })
  await groups(phone).first().tap()
  await expect(phone.get('preview-caption')).toHaveValue('Bill of today')

  // From here on the group remembers them.
  await phone.page.reload()
  await phone.openSales()
  await expect(phone.get('preview-caption')).toHaveValue('Bill of today')
  // The share now belongs to the group. It must not be offered a second time beside the preview.
  await expect(phone.get('share-incoming')).toHaveCount(0)
  await phone.offline()
  await phone.get('preview-bhejo').tap()
  // The preview closes while there is still no network: sending doesn't wait for the server.
  await expect(phone.get('chat-media-preview')).toHaveCount(0)
  await phone.offline(false)
  // The copies go only after a while, so this is asked again and again. When they are gone the
  // server can be asked once, without a wait.
  await expect.poll(() => keptFiles(phone), { timeout: patient(60_000) }).toEqual([])
  // Two photos make two messages, and the words go with one of them only. A photo sent twice would
  // add a third entry.
  expect(await arrived(standIn, ['shared-'])).toEqual(['Bill of today', ''])
})

road('words stand behind what was half written, and a closed list is gone', async ({ phone }) => {
  await phone.signIn(SALESMAN)
  await phone.openSales()
  await phone.get('v2-likhiye').fill('half')
  // Waits for the draft to be stored, because share() leaves the page right after.
  await phone.remembers('half')
  await share(phone, [], 'from elsewhere')
  await expect(phone.get('share-incoming')).toContainText('from elsewhere')
  await expect(phone.page.locator('[data-testid^="share-dukaan-"]')).toHaveCount(0)
  // The other window leaves it to this one.
  const other = await phone.newWindow()
  // Opened while the share still waits in the first window. The rows are waited for first, so its
  // absence isn't read from a page that is still loading.
  await other.goto('/')
  await expect(other.locator('[data-testid^="v2-hisaab-"]').first()).toBeVisible()
  await expect(other.getByTestId('share-incoming')).toHaveCount(0)
  await other.close()
  await groups(phone).first().tap()
  // The draft stays in front and the shared words follow on a line of their own.
  await expect(phone.get('v2-likhiye')).toHaveValue('half\nfrom elsewhere')
  await phone.page.goBack()
  await expect(phone.get('v2-likhiye')).toHaveCount(0)
  await expect(phone.get('share-incoming')).toHaveCount(0)

  await share(phone, [await photo('shared.png')])
  await expect(shownPhotos(phone)).toHaveCount(1)
  // Going back turns the share down, and that must remove its file from the phone as well.
  await phone.page.goBack()
  await expect(phone.get('share-incoming')).toHaveCount(0)
  await expect.poll(() => keptFiles(phone)).toEqual([])
  await phone.page.reload()
  await phone.openSales()
  await expect(phone.get('v2-likhiye')).toBeVisible()
})

road('what was shared while nobody was signed in waits for its owner only', async ({ phone, standIn }) => {
  await phone.signIn(SALESMAN)
  await untilInstalled(phone)
  // The share is made after the salesman has signed out, both times. In the first round he comes
  // back and finds it; in the second the manager signs in and must not.
  for (const next of [SALESMAN, MANAGER]) {
    await phone.signOut()
    await expect(phone.get('v2-login-aage')).toBeVisible()
    await share(phone, [await photo('shared.png'), pdf])
    await expect(phone.get('v2-login-aage')).toBeVisible()
    // Nobody is signed in, yet both files are kept, the PDF too. What may be sent is decided
    // later.
    expect(await keptFiles(phone)).toHaveLength(2)
    await phone.signInByHand(next)
    if (next === MANAGER) break
    await groups(phone).first().tap()
    await phone.get('preview-bhejo').tap()
    // A salesman's photo goes, and he reads why the PDF doesn't.
    await phone.get('v2-pdf-theek').tap()
    // One entry with no words is the photo. The PDF would have added another.
    await expect.poll(() => arrived(standIn, ['shared', 'Bill'])).toEqual([''])
    await phone.page.goBack()
    await expect(phone.get('v2-likhiye')).toHaveCount(0)
  }
  // For somebody else the files aren't just hidden: they are deleted.
  expect(await keptFiles(phone)).toEqual([])
  await expect(phone.get('share-incoming')).toHaveCount(0)
})
