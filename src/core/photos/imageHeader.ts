/** What the first bytes of a picture tell, without decoding it. */
export interface PageImageInfo {
  readonly mime: 'image/jpeg' | 'image/png'
  /** As stored: a picture that lies on its side is turned when it is shown. */
  readonly width: number
  readonly height: number
  /** By EXIF. */
  readonly orientation?: number
}

/** Width and height as the picture is seen. */
export const displaySize = ({ width, height, orientation = 1 }: PageImageInfo) =>
  orientation >= 5 && orientation <= 8 ? { width: height, height: width } : { width, height }

/** Whether these bytes begin as a picture does. A page of text with status 200 doesn't. */
export function looksLikeImage(bytes: Uint8Array): boolean {
  if (bytes.length < 12) return false
  return (
    isJpeg(bytes) ||
    startsWith(bytes, '\x89PNG') ||
    startsWith(bytes, 'RIFF') ||
    startsWith(bytes, 'GIF') ||
    startsWith(bytes, 'ftyp', 4)
  )
}

/** Where most headers end; a few phones put much more before the size. */
const USUAL_HEADER = 128 * 1024

export async function probePhoto(photo: Blob): Promise<PageImageInfo | undefined> {
  const start = probePage(new Uint8Array(await photo.slice(0, USUAL_HEADER).arrayBuffer()))
  if (start || photo.size <= USUAL_HEADER) return start
  return probePage(new Uint8Array(await photo.arrayBuffer()))
}

export function probePage(bytes: Uint8Array): PageImageInfo | undefined {
  const view = viewOf(bytes)
  if (bytes.length >= 25 && startsWith(bytes, '\x89PNG')) {
    return { mime: 'image/png', width: view.getUint32(16), height: view.getUint32(20) }
  }
  for (const { marker, at, length } of jpegSegments(bytes)) {
    if (!isFrameHeader(marker) || length <= 6) continue
    if (at + 9 > bytes.length) return undefined
    const orientation = findExifOrientation(bytes)
    const size = { width: view.getUint16(at + 7), height: view.getUint16(at + 5) }
    return { mime: 'image/jpeg', ...size, ...(orientation !== undefined && { orientation }) }
  }
  return undefined
}

/** 1 stands upright, 6 must be turned a quarter to the right … undefined when the picture doesn't say. */
export function findExifOrientation(bytes: Uint8Array): number | undefined {
  for (const { marker, at, length } of jpegSegments(bytes)) {
    if (isFrameHeader(marker)) return undefined
    if (marker === 0xe1 && length > 7 && startsWith(bytes, 'Exif', at + 4)) {
      return orientationIn(bytes.subarray(at + 10, at + 2 + length))
    }
  }
  return undefined
}

/**
 * A photo whose pixels stay as they are, without what the camera has written beside them: where and when it was taken.
 * Which side is up stays.
 */
export async function withoutCameraNotes(photo: Blob): Promise<Blob> {
  const bytes = new Uint8Array(await photo.arrayBuffer())
  const notes = [...jpegSegments(bytes)].filter(({ marker }) => marker === 0xe1)
  if (notes.length === 0) return photo
  const orientation = findExifOrientation(bytes)
  const parts: BlobPart[] = [bytes.subarray(0, 2), ...(orientation === undefined ? [] : [exifWith(orientation)])]
  let from = 2
  for (const { at, length } of notes) {
    parts.push(bytes.subarray(from, at))
    from = at + 2 + length
  }
  return new Blob([...parts, bytes.subarray(from)], { type: photo.type })
}

/** One entry, in a directory of its own. */
const exifWith = (orientation: number) =>
  new Uint8Array([
    ...[0xff, 0xe1, 0, 34, 0x45, 0x78, 0x69, 0x66, 0, 0, 0x4d, 0x4d, 0, 42, 0, 0, 0, 8, 0, 1],
    ...[0x01, 0x12, 0, 3, 0, 0, 0, 1, 0, orientation, 0, 0, 0, 0, 0, 0],
  ])

function orientationIn(tiff: Uint8Array): number | undefined {
  const isLittle = startsWith(tiff, 'II')
  if (tiff.length < 8 || !(isLittle || startsWith(tiff, 'MM'))) return undefined
  const view = viewOf(tiff)
  const directory = view.getUint32(4, isLittle)
  if (directory + 2 > tiff.length) return undefined
  const entries = view.getUint16(directory, isLittle)
  for (let entry = 0; entry < entries; entry++) {
    const at = directory + 2 + entry * 12
    if (at + 12 > tiff.length) return undefined
    if (view.getUint16(at, isLittle) === 0x0112) return view.getUint16(at + 8, isLittle)
  }
  return undefined
}

/** The parts before the picture itself, up to a damaged one. `at` is where the marker begins. */
function* jpegSegments(bytes: Uint8Array): Generator<{ marker: number; at: number; length: number }> {
  if (bytes.length < 4 || !isJpeg(bytes)) return
  for (let at = 2; at + 4 <= bytes.length && bytes[at] === 0xff; ) {
    const marker = bytes[at + 1]!
    if (marker === 0xff) at += 1
    else if (marker === 0x01 || (marker >= 0xd0 && marker <= 0xd8)) at += 2
    else {
      const length = bytes[at + 2]! * 256 + bytes[at + 3]!
      if (marker === 0xd9 || marker === 0xda || length < 2) return
      if (at + 2 + length > bytes.length) return
      yield { marker, at, length }
      at += 2 + length
    }
  }
}

const isJpeg = (bytes: Uint8Array) => bytes[0] === 0xff && bytes[1] === 0xd8

/** C4, C8 and CC lie among them and say other things. */
const isFrameHeader = (marker: number) => marker >= 0xc0 && marker <= 0xcf && ![0xc4, 0xc8, 0xcc].includes(marker)

const viewOf = (bytes: Uint8Array) => new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength)

const startsWith = (bytes: Uint8Array, text: string, at = 0) =>
  [...text].every((letter, index) => bytes[at + index] === letter.charCodeAt(0))
