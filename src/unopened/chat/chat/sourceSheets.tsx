/*
 * Two variants of the sheet that asks where a photo or file should come from. Both drop the
 * sources that GroupFiles doesn't offer and hand the choice back to the group. The classic one
 * adds the document scanner, which runs here and not in the group: it scans, deletes the raw
 * pictures and passes the finished pages to the preview.
 */
import type { ReactNode } from 'react'
import { IconBox } from '#classic/kit/layout/IconBox.tsx'
import type { App } from '#core/App.ts'
import { DocumentScannerService } from '#core/photos/DocumentScannerService.ts'
import { scannerConfigs } from '#core/photos/scanner.ts'
import { cashTexts } from '#data/money/cash/texts/index.ts'
import { saleSheetTexts } from '#data/sales/sale-sheets/texts/index.ts'
import type { OpenedGroup } from '#features/chat/chat/screens.ts'
import type { GroupFiles, Source } from '#features/chat/chat/writing/GroupFiles.ts'
import { CameraIcon, GalleryIcon, PdfIcon, ScanIcon } from '#kit/icons.ts'
import { type Choice, choose } from '#kit/stack/choose.tsx'
import { snack } from '#kit/stack/snack.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { scanTrouble } from '#l10n/classic/scanTrouble.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'

type AskSource = NonNullable<OpenedGroup['askSource']>

/** What the group doesn't take from this person isn't offered. */
const offered = <T extends Source | 'scan'>(files: GroupFiles, options: readonly Choice<T>[]) =>
  options.filter(({ value }) => value === 'scan' || files.offers(value))

/** Found by their colour by those who read little. */
const disc = (icon: ReactNode, tone: string) => (
  <IconBox isRound icon={icon} tone={tone} fill={`rgb(from ${tone} r g b / 15%)`} />
)

/**
 * Takes the app first, so that the returned function has the shape the group expects.
 * recordSources needs no app and has that shape directly.
 */
export const classicSources =
  (app: App): AskSource =>
  async (files) => {
    const bhasha = app.get(Bhasha)
    const { takePhoto, scan: scanPaper } = bhasha.of(saleSheetTexts)
    const { fromGallery } = bhasha.of(cashTexts)
    // `as const` below keeps each value a literal such as 'camera'; widened to string, it would no
    // longer fit the Source type.
    const options = [
      { value: 'camera', label: takePhoto, icon: disc(<CameraIcon />, 'var(--pink)'), testId: 'older-source-camera' },
      {
        value: 'scan',
        label: scanPaper,
        sub: 'Kinara khud pehchanta hai, tirchha seedha karta hai — kai panne ek saath',
        icon: disc(<ScanIcon />, 'var(--accent)'),
        testId: 'older-source-scan',
      },
      {
        value: 'gallery',
        label: fromGallery,
        icon: disc(<GalleryIcon />, 'var(--purple)'),
        testId: 'older-source-gallery',
      },
      {
        value: 'file',
        label: 'PDF / file',
        sub: 'Scanner ka parcha bhi yahin se',
        icon: disc(<PdfIcon />, 'var(--red-live)'),
        testId: 'older-source-file',
      },
    ] as const
    const source = await choose<Source | 'scan'>({
      as: 'sheet',
      title: 'Photo ya PDF bhejo',
      options: offered(files, options),
    })
    // 'scan' is no Source, so it goes back as an object whose onPick starts the scanner. Any other
    // outcome of the sheet is passed on unchanged.
    return source === 'scan' ? { onPick: () => scan(app, files) } : source
  }

/**
 * Has no scan entry, so the result of the sheet can be returned as it is.
 */
export const recordSources: AskSource = (files) => {
  const options = [
    { value: 'camera', label: 'कैमरा', icon: <CameraIcon />, testId: 'srot-camera' },
    { value: 'gallery', label: 'गैलरी', icon: <GalleryIcon />, testId: 'srot-gallery' },
    { value: 'file', label: 'PDF / फ़ाइल', icon: <PdfIcon />, testId: 'srot-file' },
  ] as const
  return choose<Source>({ as: 'sheet', title: 'फोटो डालो', options: offered(files, options) })
}

async function scan(app: App, { group, preview }: GroupFiles): Promise<void> {
  const scanned = await app.get(DocumentScannerService).scan(scannerConfigs.receipt)
  const { images, rawImages, cancelled } = scanned
  // The paper as it lay on the table: nobody needs it any more.
  for (const path of rawImages) void app.platform.files.delete(path)
  // Stands after the deletion on purpose: the raw pictures have to go even when the user cancelled
  // or the group is no longer current.
  if (cancelled || !group.isCurrent) return
  // No pages without a cancellation counts as trouble, and the text for it is worked out from the
  // scan result.
  if (images.length) await preview(images)
  else snack(scanTrouble(app.get(Bhasha).of(olderTexts), scanned), { tone: 'error' })
}
