/** In CSS pixels, as everything here. */
export interface SheetRoom {
  /** Of the screen, the part under the keyboard included. */
  readonly width: number
  readonly height: number
  readonly safeTop: number
  readonly safeBottom: number
  /** 0 while it is down. */
  readonly keyboard: number
  /** Of the heading, the question, the question with its options, and the buttons. */
  readonly sections: readonly [head: number, question: number, body: number, bar: number]
  /** How far the sheet is pulled up, from 0 to 1. */
  readonly panel: number
}

export interface SheetLayout {
  /** The sheet stands beside the photo. */
  readonly wide: boolean
  readonly compact: boolean
  readonly top: number
  readonly width: number
  readonly height: number
  /** How much higher it is when it is open. */
  readonly travel: number
  /** Only the question and the field have room above the keyboard; its own key saves. */
  readonly isBare: boolean
  /** As `panel`, but always open beside the photo and above a keyboard. */
  readonly openness: number
  readonly isCut: boolean
  readonly canScroll: boolean
  /** Where nothing covers the photo. */
  readonly free: { readonly top: number; readonly bottom: number; readonly right: number }
}

const HEADER = 64
/** Of a sheet beside the photo, for its heading and its buttons to be shown while he types. */
const ROOM_FOR_ALL = 240

const between = (least: number, value: number, most: number) => Math.min(Math.max(value, least), most)

export function isWide({ width, height }: Pick<SheetRoom, 'width' | 'height'>): boolean {
  return width > 1.15 * height && height < 600
}

/** How high the sheet is, and what it leaves of the photo. */
export function sheetLayout(room: SheetRoom): SheetLayout {
  const { width, height, safeTop, safeBottom, keyboard, sections, panel } = room
  const [head, question, body, bar] = sections
  const top = safeTop + HEADER
  const wide = isWide(room)
  const below = height - keyboard - top
  if (wide) {
    const beside = Math.min(420, 0.46 * width)
    const isBare = keyboard > 0 && below < ROOM_FOR_ALL
    const isCut = body > below - (isBare ? 0 : head + bar) - safeBottom + 1
    const free = { top, bottom: keyboard, right: beside }
    const fixed = { wide, compact: true, top, travel: 0, openness: 1, isBare }
    return { ...fixed, width: beside, height: below, isCut, canScroll: isCut, free }
  }
  const photo = keyboard > 0 ? 72 : between(120, 0.2 * height, 260)
  const most = Math.max(below - photo, Math.min(below, head + bar + safeBottom + 48), 80)
  const collapsed = Math.min(head + question + safeBottom, 0.42 * height, most)
  const wanted = keyboard > 0 ? head + body + bar + safeBottom : 0.5 * height
  const expanded = Math.max(collapsed, Math.min(wanted, most))
  const openness = keyboard > 0 ? 1 : panel
  const sheet = collapsed + (expanded - collapsed) * openness
  const space = sheet - head - bar * openness - safeBottom
  const isOpen = openness >= 0.99
  return {
    wide,
    compact: height < 700 || width < 370,
    top,
    width: Math.min(640, width),
    height: sheet,
    travel: expanded - collapsed,
    isBare: false,
    openness,
    isCut: (isOpen ? body : question) > space + 1,
    canScroll: isOpen && body > space + 1,
    free: { top, bottom: keyboard + sheet, right: 0 },
  }
}
