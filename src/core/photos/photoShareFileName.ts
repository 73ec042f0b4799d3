import { formatDate } from '../time/dateText.ts'

export interface SharedPhoto {
  readonly mediaId: string
  readonly name: string
  readonly mime: string
  /** "image" or "file". */
  readonly kind: string
}

const ENDINGS: Readonly<Record<string, string>> = {
  'image/jpeg': '.jpg',
  'image/jpg': '.jpg',
  'image/png': '.png',
  'image/webp': '.webp',
  'image/heic': '.heic',
  'application/pdf': '.pdf',
}

/** Made by a machine: of no use to whoever gets the file. */
const MACHINE_NAME = /^$|^scaled_|[0-9a-f]{8}-[0-9a-f]{4}-|^\d{10,}|\d{12,}/i
const LONGEST = 80

/** How a photo is called in other apps: "IMG_2031.heic", or "Brevanto-03-03-2026-0905-a1b2.jpg". */
export function photoShareFileName({ mediaId, name, mime, kind }: SharedPhoto, time: Date): string {
  const ending = ENDINGS[mime.toLowerCase()] ?? (kind === 'image' ? '.jpg' : '.pdf')
  const base = name
    .trim()
    .replace(/[\\/:*?"<>|\p{Cc}]/gu, '_')
    .replace(/(?<=.)\.[^.]*$/s, '')
  const letters = (mediaId || base).replace(/[^a-z0-9]/gi, '')
  const suffix = letters.length >= 4 ? `-${letters.slice(0, 4)}` : ''
  const made = `Brevanto-${formatDate(time, 'dd-MM-yyyy-HHmm')}${suffix}`
  return (MACHINE_NAME.test(base) ? made : base).slice(0, LONGEST) + ending
}
