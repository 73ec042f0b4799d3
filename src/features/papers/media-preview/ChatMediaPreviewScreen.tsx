/*
 * Puts the last look before sending on the screen: a bar of tools, pages to swipe, a caption and
 * the send button. One `MediaPreview` holds paths, place and caption; the parts draw from it and
 * hand taps, typing and swipes back to its methods. Its one `Action` turns off the tools while
 * busy and supplies the error below the pages. Row and state follow each other: a swipe sets `at`,
 * and a changed `at` scrolls the row.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useRef, useState } from 'react'
import { chatIsPdfPath } from '#data/chat/chat/ChatAttachment.ts'
import { saleSheetTexts } from '#data/sales/sale-sheets/texts/index.ts'
import { Ring } from '#kit/controls/Ring.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { AddPhotoIcon, CameraIcon, DeleteIcon, GalleryIcon, PenIcon, SendIcon } from '#kit/icons.ts'
import { BackButton } from '#kit/layout/TopBar.tsx'
import { photoTexts } from '#kit/photos/texts/index.ts'
import { choose } from '#kit/stack/choose.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { useBack, useBusy, useLayerWork } from '#kit/stack/useLayer.ts'
import { useStill } from '#kit/touch/useStill.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './ChatMediaPreviewScreen.module.css'
import { MediaPreview } from './MediaPreview.ts'
import { PdfPehlaPanna } from './PdfPehlaPanna.tsx'
import { PreviewPhoto } from './PreviewPhoto.tsx'
import type { ChatMediaPick, PreviewInput } from './screens.ts'
import { previewTexts } from './texts/index.ts'

type Props = ScreenProps<PreviewInput, ChatMediaPick>

/** The last look at photos and papers before they go. */
export default observer(function ChatMediaPreviewScreen({ close, ...input }: Props) {
  const app = useApp()
  // Made from the input of the first draw. From then on paths and caption live in the state, and
  // other paths in a later `input` change nothing.
  const [state] = useState(() => new MediaPreview(app, input, close))
  const { busy, error } = state.work
  const t = useTexts(previewTexts)
  const common = useTexts(commonTexts)
  useBusy(busy)
  // The same `giveUp` as for the arrow in the bar, so both ways back answer with an empty pick.
  useBack(state.giveUp)
  useLayerWork(state.chosen)
  return (
    <main className={styles.screen} data-testid="chat-media-preview">
      <Bar state={state} input={input} />
      <Pages state={state} />
      {error && (
        <p className={styles.notice} role="alert" data-testid="preview-pick-failed">
          {error}
        </p>
      )}
      <div className={styles.bottom}>
        <textarea
          className={styles.caption}
          value={state.caption}
          rows={1}
          placeholder={t.caption}
          aria-label={t.caption}
          autoCapitalize="sentences"
          data-testid="preview-caption"
          onChange={(event) => state.write(event.target.value)}
        />
        <Tap
          className={styles.send}
          aria-label={common.send}
          title={common.send}
          testId="preview-bhejo"
          onTap={state.canSend ? state.send : undefined}
        >
          {busy ? <Ring size={24} /> : <SendIcon width={24} />}
        </Tap>
      </div>
    </main>
  )
})

const Bar = observer(function Bar({ state, input }: { state: MediaPreview; input: PreviewInput }) {
  const common = useTexts(commonTexts)
  const t = useTexts(previewTexts)
  const photos = useTexts(photoTexts)
  const { retakePhoto } = useTexts(saleSheetTexts)
  const { configText } = useApp().get(Bhasha)
  const { pickFromCamera, pickFromGallery, retake, annotate } = input
  const { paths, at, isPhoto } = state
  const { busy } = state.work
  // While work runs the tools get undefined for a handler, so none of them starts a second step
  // beside the first.
  const idle = (work: () => unknown) => (busy ? undefined : work)
  // The next photo stands there as soon as one is gone: a second tap would remove that, too.
  const isStill = useStill(paths)
  const addMore = async () => {
    const sources = [
      { value: pickFromCamera, label: photos.camera, icon: <CameraIcon key="camera" />, testId: 'preview-aur-camera' },
      { value: pickFromGallery, label: photos.gallery, icon: <GalleryIcon key="all" />, testId: 'preview-aur-gallery' },
    ]
    // A source the caller left out is undefined and falls away: with only the gallery given, the
    // sheet offers one choice.
    const options = sources.filter(({ value }) => value)
    // The answer is the picking function itself. The preview becomes busy only when `add` runs it,
    // not while the sheet is open.
    const pick = await choose({ as: 'sheet', title: t.addMore, options })
    if (pick) await state.add(pick)
  }
  return (
    <header className={styles.bar}>
      <BackButton onBack={state.giveUp} testId="preview-peeche" />
      <h1>{paths.length > 1 ? common.ratio(at + 1, paths.length) : t.checkBeforeSending}</h1>
      {annotate && isPhoto && (
        <Tap aria-label={configText('pen.draw')} testId="preview-pen" onTap={idle(() => state.replace(annotate))}>
          <PenIcon width={24} />
        </Tap>
      )}
      {retake && isPhoto && (
        <Tap aria-label={retakePhoto} testId="preview-dobara" onTap={idle(() => state.replace(retake))}>
          <CameraIcon width={24} />
        </Tap>
      )}
      {(pickFromCamera || pickFromGallery) && (
        <Tap aria-label={t.addMore} testId="preview-aur" onTap={idle(addMore)}>
          <AddPhotoIcon width={24} />
        </Tap>
      )}
      <Tap aria-label={t.removeThis} testId="preview-hatao" onTap={isStill ? idle(state.drop) : undefined}>
        <DeleteIcon width={24} />
      </Tap>
    </header>
  )
})

/** Swiped sideways. Only the one that is seen and its neighbours are drawn. */
const Pages = observer(function Pages({ state }: { state: MediaPreview }) {
  const { paths, at } = state
  const place = useRef<HTMLDivElement>(null)
  const count = paths.length
  // biome-ignore lint/correctness/useExhaustiveDependencies: a file that came or went moves all behind it
  useEffect(() => {
    const pages = place.current!
    // After a swipe the row stands on the page already and must not be scrolled again. With pages
    // 400 wide, a `scrollLeft` of 790 rounds to 2, so nothing happens when `at` is 2.
    if (Math.round(pages.scrollLeft / pages.clientWidth) !== at) pages.scrollTo({ left: at * pages.clientWidth })
  }, [at, count])
  const scrolled = () => {
    const pages = place.current!
    // The page that fills more than half of the width counts as seen: with pages 400 wide, 190 is
    // still page 0 and 210 is page 1.
    const seen = Math.round(pages.scrollLeft / pages.clientWidth)
    // Scroll events come in numbers, and most change no page. The bound keeps `at` inside the list
    // when the row still stands where a removed page was.
    if (seen !== state.at && seen < state.paths.length) state.turnTo(seen)
  }
  // Every path has its page, if an empty one, so that places in the row match the indexes in
  // `paths`. With `at` 3, pages 2, 3 and 4 are filled.
  return (
    <div className={styles.pages} ref={place} data-testid="preview-panne" onScroll={scrolled}>
      {paths.map((path, index) => (
        <div className={styles.page} key={path}>
          {Math.abs(index - at) < 2 &&
            (chatIsPdfPath(path) ? (
              <PdfPehlaPanna path={path} />
            ) : (
              <PreviewPhoto path={path} isSeen={index === at} onUnreadable={state.noteUnreadable} />
            ))}
        </div>
      ))}
    </div>
  )
})
