/*
 * Shows photos over the whole screen, with bars above and below that a tap on the photo hides.
 * `ViewerState` knows which photo is seen: the large pages report each move to it by key, and the
 * title, buttons and strip are drawn from it. A tap in the strip goes to the pages first and
 * reaches the state through them, so there is one path for every move. Reply and pen work on
 * `chatPhoto` alone and hand their result to the callbacks of whoever opened the viewer.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useRef, useState } from 'react'
import { loadMediaBytes } from '#core/photos/ReviewPhotoLoader.ts'
import { penScreen } from '#features/papers/pen/screens.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { BackArrowIcon, EditIcon, ReplyIcon, ShareIcon } from '#kit/icons.ts'
import { photoKinds } from '#kit/photos/openPhotos.ts'
import { PhotoPages, type PhotoPagesHandle } from '#kit/photos/PhotoPages.tsx'
import { sharePhoto } from '#kit/photos/sharePhoto.ts'
import { photoTexts } from '#kit/photos/texts/index.ts'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { open } from '#kit/stack/open.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useDates } from '#l10n/dates/dates.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { PhotoStrip } from './PhotoStrip.tsx'
import type { ViewedPhotos } from './screens.ts'
import styles from './V2PhotoViewer.module.css'
import { ViewerState } from './ViewerState.ts'

export default observer(function V2PhotoViewer({ close, ...viewed }: ScreenProps<ViewedPhotos>) {
  const app = useApp()
  const { configText } = app.get(Bhasha)
  const t = useTexts(photoTexts)
  const { date } = useDates()
  const { back } = useTexts(commonTexts)
  // Made once. `viewed` is a new object at each render, and the state keeps the first.
  const [state] = useState(() => new ViewerState(app, viewed))
  const pages = useRef<PhotoPagesHandle>(null)
  const { photos, current, chatPhoto, at } = state
  // A chat photo has its sender and time in its message, a page photo has them on itself.
  const sent = current && ('message' in current ? current.message : current)
  const isEmpty = photos.length === 0
  // `start` returns its own ending, which React calls on leaving, so the search for older photos
  // stops after the page under way.
  useEffect(() => state.start(), [state])
  useEffect(() => {
    // When the last photo is taken away while somebody looks, nothing is left to show and the
    // viewer leaves.
    if (isEmpty) close()
  }, [isEmpty, close])

  // A photo without a time of its own is shared with the present one.
  const share = () =>
    current && sharePhoto(app, { ...current.attachment, kind: 'image' }, sent?.createdAt ?? app.platform.clock.now())
  const reply = () => {
    close()
    if (chatPhoto) viewed.onReply?.(chatPhoto)
  }
  // `chatPhoto` is the one from the render in which the pen was tapped. It is held through the
  // whole drawing, so the marks go to that photo even if the list changes meanwhile.
  const draw = async () => {
    if (!chatPhoto) return
    // A rejection of `onDrawn` passes through `save` to the pen, which then stays open with its
    // marks.
    const drawing = await open(penScreen, {
      load: () => loadMediaBytes(app, chatPhoto.attachment.url),
      save: async (drawn) => viewed.onDrawn?.(chatPhoto, drawn),
    })
    // Leaving the pen without a drawing gives undefined, and the viewer stays on the photo.
    if (drawing) close()
  }
  // Either part may be missing. The title filters out what is empty before joining, so a lone date
  // has no dot in front of it.
  const said = [sent?.senderName.trim(), sent?.createdAt && date(sent.createdAt, 'dd/MM h:mm a')]

  return (
    <main className={styles.viewer} data-testid="v2-photo-viewer">
      <div className={styles.body} data-testid="v2-photo-viewer-body" onPointerUpCapture={() => void state.loadOlder()}>
        {!isEmpty && (
          <PhotoPages
            ref={pages}
            photos={state.addresses}
            keys={state.keys}
            at={Math.max(0, at)}
            {...photoKinds.chat}
            onAt={(_at, key) => state.see(key)}
            onTap={state.toggleBars}
            onClose={() => close()}
          />
        )}
      </div>
      <div className={styles.bars} data-hidden={!state.areBarsShown || undefined} inert={!state.areBarsShown}>
        <header className={styles.top}>
          <Tap className={styles.icon} aria-label={back} testId="v2-photo-viewer-band" onTap={close}>
            <BackArrowIcon />
          </Tap>
          <div className={styles.title}>
            <h1 data-testid="v2-photo-viewer-upar" data-lines="2">
              {said.filter(Boolean).join(' · ')}
            </h1>
            {photos.length > 1 && at >= 0 && <p>{t.imageOf(at + 1, photos.length)}</p>}
          </div>
        </header>
        <footer className={styles.bottom}>
          {state.canReply && (
            <Tap className={styles.reply} testId="v2-photo-viewer-reply" onTap={reply}>
              <ReplyIcon />
              {configText('group.reply')}
            </Tap>
          )}
          <div className={styles.panel}>
            {photos.length > 1 && <PhotoStrip state={state} onPick={(place) => pages.current?.goTo(place)} />}
            <div className={styles.actions}>
              <Tap className={styles.icon} aria-label={t.share} testId="v2-photo-viewer-share" onTap={share}>
                <ShareIcon />
              </Tap>
              {state.canDraw && (
                <Tap
                  className={styles.icon}
                  aria-label={configText('pen.draw')}
                  testId="v2-photo-viewer-pen"
                  onTap={draw}
                >
                  <EditIcon />
                </Tap>
              )}
            </div>
          </div>
        </footer>
      </div>
    </main>
  )
})
