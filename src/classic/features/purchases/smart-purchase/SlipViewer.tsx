/*
 * Shows a purchase's pages one at a time, with a title, a swipe hint and a strip of thumbnails.
 * Bills and gate pass share one list, and `bills` is the index where the gate pass begins; title,
 * hint and strip all work from that border. The big viewer needs addresses instead of files, so it
 * waits until `useAddresses` has made them. A tap on a thumbnail only asks the viewer to move:
 * `at` changes when the viewer reports its page.
 */
import { useEffect, useRef, useState } from 'react'
import type { App } from '#core/App.ts'
import { isPdfPath } from '#core/files/isPdf.ts'
import { PhotoAddresses } from '#core/photos/PhotoAddresses.ts'
import type { ParchaFile } from '#data/stock/smart-purchase/ParchaFile.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { CloseIcon, DocumentIcon, ReceiptIcon } from '#kit/icons.ts'
import { PhotoPages, type PhotoPagesHandle } from '#kit/photos/PhotoPages.tsx'
import { PhotoThumb } from '#kit/photos/PhotoThumb.tsx'
import { pdfPicture } from '#kit/photos/pdfPicture.ts'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { Waiting } from '#kit/stack/Waiting.tsx'
import { commonTexts } from '#l10n/common/texts/index.ts'
import type { TextsOf } from '#l10n/texts.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { SlipViewerInput } from './openSourceViewer.ts'
import { reviewTexts } from './review/texts/index.ts'
import styles from './SlipViewer.module.css'

/** The papers of a purchase on the whole screen: the bill's pages, then those of the gate pass. */
export default function SlipViewer({ pages, bills, at: first, title, close }: ScreenProps<SlipViewerInput>) {
  const t = useTexts(reviewTexts)
  const { close: closeText } = useTexts(commonTexts)
  // `first` is only the start. The caller's `title` shows while the page is `first`, and comes
  // back whenever he returns to it; elsewhere the counted place stands in.
  const [at, setAt] = useState(first)
  const photos = useAddresses(pages)
  // Null until the addresses are there, so a tap on the strip does nothing while the page is
  // waiting.
  const viewer = useRef<PhotoPagesHandle>(null)
  const isGatePass = at >= bills
  const Sign = isGatePass ? DocumentIcon : ReceiptIcon
  // Counts within each paper, from 1. With 5 pages and 3 bills, `at` 3 is gate pass 1 of 2 and
  // `at` 2 is bill 3 of 3.
  const place = isGatePass ? t.gatePassOf(at - bills + 1, pages.length - bills) : t.billOf(at + 1, bills)
  return (
    <main className={styles.viewer}>
      <header className={styles.bar}>
        <Tap className={styles.close} aria-label={closeText} testId="slip-close" onTap={close}>
          <CloseIcon width={24} />
        </Tap>
        <h1 className={styles.title} data-gate-pass={isGatePass || undefined} data-testid="slip-title">
          <Sign width={16} />
          {(at === first && title) || place}
        </h1>
      </header>
      <div className={styles.pages}>
        {photos ? (
          <PhotoPages ref={viewer} photos={photos} at={first} maxZoom={4} onAt={setAt} onClose={() => close()} />
        ) : (
          <Waiting />
        )}
      </div>
      <p className={styles.hint}>{hintOf(t, at, bills, pages.length)}</p>
      <ul className={styles.strip}>
        {pages.map((page, place) => (
          <li key={page.path}>
            <Tap
              className={styles.thumb}
              aria-label={place < bills ? t.billPage(place + 1) : t.gatePassPage(place - bills + 1)}
              aria-current={place === at || undefined}
              data-gate-pass={place >= bills || undefined}
              testId={`slip-${place}`}
              onTap={() => viewer.current?.goTo(place)}
            >
              <PhotoThumb photo={page.file} longSide={160} />
              {place >= bills && <span>{t.gp}</span>}
            </Tap>
          </li>
        ))}
      </ul>
    </main>
  )
}

/**
 * Gives a hint only on the two pages beside the border. With 3 bills among 5 pages, index 2 points
 * to the gate pass, index 3 back to the bill, and the others get an empty text.
 */
function hintOf(t: TextsOf<typeof reviewTexts>, at: number, bills: number, all: number): string {
  // With only one kind of paper there is no border to swipe across.
  if (bills === 0 || bills === all) return ''
  if (at === bills - 1) return t.swipeToGatePass
  return at === bills ? t.swipeToBill : ''
}

/** PDFs are drawn first. What can't be drawn leads nowhere, and the viewer says so. */
const pictureOf = (app: App, page: ParchaFile): Promise<Blob> =>
  isPdfPath(page.path) ? pdfPicture(app, page.file).catch(() => new Blob()) : Promise.resolve(page.file)

/**
 * Undefined until all pictures are ready. The effect depends on the identity of `pages`, so a new
 * array with the same pages makes every address anew.
 */
function useAddresses(pages: readonly ParchaFile[]): readonly string[] | undefined {
  const app = useApp()
  const [addresses, setAddresses] = useState<readonly string[]>()
  useEffect(() => {
    let isWanted = true
    let release = () => {}
    // `Promise.all` keeps the order, so each address has the index of its page, on which `at` and
    // the strip rely.
    void Promise.all(pages.map((page) => pictureOf(app, page))).then((pictures) => {
      // If the viewer was closed while the PDFs were being drawn, nothing is taken, since the
      // cleanup has already run and would not release it.
      if (!isWanted) return
      const taken = pictures.map((picture) => app.get(PhotoAddresses).take(picture))
      release = () => {
        for (const one of taken) one.release()
      }
      setAddresses(taken.map(({ address }) => address))
    })
    return () => {
      isWanted = false
      release()
    }
  }, [app, pages])
  return addresses
}
