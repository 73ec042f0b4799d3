/*
 * Writes the messages of demo chats. One story is told day by day: `at` sets a clock, `add` stamps
 * a message with it and moves it on, and the helpers that write go through `add`. They share
 * `story`, `day` and `time`, so they have to be called in the order in which things happened. The
 * place in `story` also gives the message's number, from which replies and file ids are made. The
 * other kind of story keeps no list and works each message out from its number; the first uses it
 * for its earliest part.
 */
import { addDays, businessToday, type IsoDay, startOfDay } from '#core/time/businessDay.ts'
import { demoId } from '../demo.ts'
import { fullName, type Person } from '../people/People.ts'
import { SHEET_HEADS } from '../sales/sheetLines.ts'
import type { Attachment, ChatMedia } from './ChatMedia.ts'
import { deskAfternoon } from './demoDesk.ts'
import { demoMessageId, type NewMessage } from './Group.ts'
import type { ToldSheet } from './toldSheets.ts'

const DAYS = 21
const EARLIER = 360
/**
 * The last 110 of the 360 earlier messages have no photo, so photos fall on 20, 40 and so on up to
 * 240.
 */
const TALK = 110

interface Cast {
  readonly owner: Person
  readonly manager: Person
  readonly salesman: Person
  readonly second: Person
}

interface Ground {
  readonly media: ChatMedia
  readonly now: Date
  /** The shop's own. */
  readonly sheets: readonly ToldSheet[]
}

/** Three weeks of a shop whose pages are photographed every night, up to a few minutes ago. */
export function salesStory(groupId: string, cast: Cast, ground: Ground): readonly NewMessage[] {
  const { media, now, sheets } = ground
  const { owner, manager, salesman, second } = cast
  const today = businessToday(now)
  const story: NewMessage[] = []
  let day: IsoDay = today
  let time = now
  const at = (clock: string) => {
    time = new Date(`${day}T${clock}:00+05:30`)
  }
  const add = (message: NewMessage) => {
    // A message with its own `created_at` keeps it. The clock then moves 40 seconds, so messages
    // in a row have rising times.
    story.push({ created_at: time.toISOString(), ...message })
    time = new Date(time.getTime() + 40_000)
  }
  const say = (person: Person, body: string, more: NewMessage = {}) =>
    add({ sender_id: person.id, sender_name: fullName(person), body, ...more })
  const desk = (message_key: string, params: Record<string, unknown>, body: string) =>
    add({ kind: 'system', message_key, params, body })
  // Numbers start at 1, so the length is the number of the newest message. As an argument of `say`
  // it is worked out before the reply is pushed, and so points at the message just before it.
  const last = () => demoMessageId(groupId, story.length)
  // The length of the story is part of the id, so the `page-1.png` of two nights are two files.
  const idOf = (name: string) => demoId(`${groupId} ${story.length} ${name}`)
  const file = (name: string, make: 'drawn' | 'typed'): Attachment => media[make](groupId, idOf(name), name)
  const papers = (person: Person, all: Record<string, number>) => {
    for (const [name, pages] of Object.entries(all)) {
      const attachments = [media.typed(groupId, demoId(`${groupId} ${name}`), name, pages)]
      say(person, '', { kind: 'file', attachments })
    }
  }
  /** With a sheet it shows the pages on which that was written. */
  const album = (person: Person, count: number, caption: string, lost = count, sheet?: ToldSheet) => {
    // Made before the loop, since each page lengthens the story and the pages must share one id.
    const album_id = demoId(`${groupId} ${story.length} album`)
    for (let index = 0; index < count; index++) {
      // `lost` is `count` unless given, which no index reaches, so nothing is missing. A lost page
      // leaves a gap: the others keep their index and the full count.
      if (index === lost) continue
      const metadata = count > 1 ? { album_id, album_index: index, album_count: count } : {}
      const name = `page-${index + 1}.png`
      // Rows are dealt out like cards: with three pages, rows 0, 3 and 6 go on the first, 1, 4 and
      // 7 on the second.
      const rows = sheet?.rows.filter((_row, at) => at % count === index)
      const attachments = [media.drawn(groupId, idOf(name), name, undefined, rows && { heads: SHEET_HEADS, rows })]
      say(person, index === 0 ? caption : '', { kind: 'image', attachments, metadata })
    }
  }

  const waits = ({ amount, bottles, toLookAt }: ToldSheet) => {
    const params = { amount, bottles, review_count: toLookAt }
    desk('sale_sheet_pending_approval', params, 'Sale manzoori ke liye taiyaar hai')
  }

  // The months before: few photos, and then a long talk without any.
  const write = longStory([manager, salesman, second], EARLIER, startOfDay(addDays(today, -DAYS)))
  for (let seq = 1; seq <= EARLIER; seq++) {
    const isPhoto = seq <= EARLIER - TALK && seq % 20 === 0
    const id = demoId(`${groupId} page ${seq}`)
    // One of them as large as a good phone takes it: 12 megapixels.
    const photo = () => media.drawn(groupId, id, `page-${seq}.png`, seq === 40 ? 4000 : undefined)
    // Pushed without `add`, as these bring their own times and must not move the clock.
    story.push({ ...write(seq), ...(isPhoto && { kind: 'image', body: '', attachments: [photo()] }) })
  }

  for (let back = DAYS; back >= 1; back--) {
    day = addDays(today, -back)
    const own = sheets.filter((sheet) => sheet.day === day)
    // Each of the 21 days needs at least one sheet, or there is nobody to send its pages.
    const person = own[0]!.person
    // The hours within a day must go up, since nothing here sorts the story afterwards.
    at('10:05')
    say(manager, GREETINGS[back % GREETINGS.length]!)
    if (back % 3 === 0) say(person, 'Haan ji, dukaan khul gayi', { reply_to_id: last() })
    for (const sheet of sheets.filter((one) => one.hasComeAgain && back === 1)) {
      at('11:00')
      say(sheet.person, 'Kal ka parcha theek karke dobara bheja hai')
      waits(sheet)
    }
    if (back === 1) {
      at('14:00')
      const id = (name: string) => demoId(`${groupId} desk ${name}`)
      // Three pages with a table of contents, as long as may be, one page too long, and broken.
      papers(owner, { 'Rate list.pdf': 3, 'Register 2025.pdf': 100, 'Register 2024.pdf': 101, 'Old bill.pdf': 0 })
      deskAfternoon(cast, { day, sheets, add, say, album, file, last, id })
    }
    at('22:40')
    album(person, back % 4 === 0 ? 1 : 3, back % 2 ? 'Aaj ki sale' : '', undefined, own[0])
    desk('sale_sheet_reading', { category: 'non_beer' }, 'Sale sheet padhi ja rahi hai')
    if (back === 5) {
      desk('sale_sheet_failed', { reason: 'photo_unreadable' }, 'Photo saaf nahi hai, dobara bhejiye')
      // One page takes all the rows, as each place `% 1` is 0.
      album(person, 1, 'Dobara bheja', undefined, own[0])
    }
    own.forEach(waits)
    at('23:40')
    for (const { amount, bottles, items, status, sentBack } of own) {
      // A sheet that was sent back and is approved by now gets both, the refusal first.
      if (sentBack) desk('sale_rejected', { amount, items, ...sentBack }, 'Sale radd hui')
      if (status !== 'approved') continue
      desk('sale_sheet_approved', { amount }, 'Sale manzoor ho gayi')
      desk('sale_posted', { date: day, items, bottles, amount }, 'Sale darj ho gayi')
    }
    // What was spent and taken in the night before, as `NightForms` has it.
    if (back === 1) album(manager, 1, 'Kal raat ka hisaab')
    if (back % 7 === 0) {
      say(manager, 'Is hafte ka bill', { kind: 'file', attachments: [file('Supplier bill.pdf', 'typed')] })
      say(owner, 'ठीक है, देख लेता हूँ', { reply_to_id: last() })
    }
    if (back === 3) {
      desk('sale_page_no_sales', { date: day }, 'Is panne par koi bikri nahi')
      desk('sale_pages_missing', { date: day, missing_pages: [{ page_no: 2, size_ml: 650 }] }, 'Ek panna baaki hai')
      desk(
        'parcha_nothing_entered',
        { read_count: 4, unknown_products: ['Old Fort 90'] },
        'Parche se kuch darj nahi hua',
      )
    }
    if (back === 2) {
      const { cash, upi } = own[0]!
      const summary = { date: day, cash, upi, basis: 'sum_confirmed', state: 'confirmed' }
      desk('munim_cash_summary', summary, 'Cash ka hisaab')
      desk('photo_not_sale_sheet', {}, 'Yeh photo sale sheet nahi hai')
    }
  }
  // At 40 seconds apart, these three come 12:00, 11:20 and 10:40 minutes before now.
  time = new Date(now.getTime() - 12 * 60_000)
  say(manager, 'Bluekite 650 ka stock kitna bacha hai?')
  say(salesman, '14 peti', { reply_to_id: last() })
  say(manager, 'ठीक है, कल 20 पेटी और आएगी')
  return story
}

const GREETINGS = [
  'Good morning, sab log time par aana',
  'आज ड्राई डे नहीं है, दुकान 10 बजे खुलेगी',
  'Morning. Please send the pages before 11 tonight',
  'ఈ రోజు స్టాక్ వస్తుంది, దయచేసి లెక్కించండి',
  'ಇಂದು ಹೊಸ ದರ ಪಟ್ಟಿ ಬಂದಿದೆ',
]

/** Message n of a long group, made from its number alone. */
export function longStory(people: readonly Person[], count: number, now: Date): (seq: number) => NewMessage {
  // The last message falls exactly on `now`: of 360, number 1 is 359 × 5 minutes earlier and
  // number 360 is 0. Senders and lines take turns by remainder, so `people` must not be empty.
  const first = now.getTime() - count * 300_000
  return (seq) => {
    const person = people[seq % people.length]!
    return {
      created_at: new Date(first + seq * 300_000).toISOString(),
      sender_id: person.id,
      sender_name: fullName(person),
      body: `${LINES[seq % LINES.length]} (${seq})`,
    }
  }
}

const LINES = [
  'Stock aa gaya',
  'कितनी पेटी आई?',
  '18 peti beer aur 6 peti whisky, sab gin kar rakh diya hai. Do bottle tooti hui thi, unki photo alag se bhejta hoon.',
  'Ok',
  'Cash bank mein jama kar diya',
  'Mayurgarh 180 khatam hone wala hai, please kal ke order mein zaroor daal dena',
  'Haan',
]
