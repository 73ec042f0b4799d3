import type { JsonFields } from '../json/JsonFields.ts'
import { displaySize, probePhoto } from './imageHeader.ts'

/** One photographed page, on the phone's disk. */
export type CapturedPage = Readonly<ReturnType<typeof readCapturedPage>>

const SOURCES = ['mlkit', 'fallback', 'camera', 'edit'] as const
export type PageSource = (typeof SOURCES)[number]

const readCapturedPage = (page: JsonFields) => ({
  path: page.anyText('path') ?? '',
  /** As the page is seen. */
  width: page.anyWhole('w') ?? 0,
  height: page.anyWhole('h') ?? 0,
  bytes: page.anyWhole('bytes') ?? 0,
  source: SOURCES.find((source) => source === page.value('source')) ?? 'camera',
  /** By EXIF; undefined when the file doesn't say. */
  orientation: page.anyWhole('orientation'),
  mime: page.value('mime') === 'image/png' ? ('image/png' as const) : ('image/jpeg' as const),
  /** Almost pure black and white: a scanner's filter has been over it. */
  binarised: page.isTrue('binarised'),
  /** Smaller than a page should be; it wasn't enlarged. */
  upscaleSkipped: page.isTrue('upscale_skipped'),
})

export async function pageOf(path: string, photo: Blob, source: PageSource): Promise<CapturedPage> {
  const info = await probePhoto(photo)
  return {
    path,
    ...(info ? displaySize(info) : { width: 0, height: 0 }),
    bytes: photo.size,
    source,
    orientation: info?.orientation,
    mime: info?.mime ?? 'image/jpeg',
    binarised: false,
    upscaleSkipped: false,
  }
}
