/*
 * Shows the tray and connects its buttons to the tray's state, camera and sending. The child
 * components get the tray, its words and the page actions through TrayContext, and observer draws
 * the screen again when the state it reads changes. There are two ways out: send closes with the
 * collected pages, and leave closes without a result after the photos were kept or given up. The
 * caption field appears only when the screen was opened with initial paths.
 */
import { observer } from 'mobx-react-lite'
import { keptAnyway } from '#core/drafts/Work.ts'
import type { TrayPanna } from '#data/papers/precheck/TrayPanna.ts'
import { saleSheetTexts } from '#data/sales/sale-sheets/texts/index.ts'
import { photoTexts } from '#kit/photos/texts/index.ts'
import { confirm } from '#kit/stack/confirm.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { snack } from '#kit/stack/snack.ts'
import { useBack, useLayerWork } from '#kit/stack/useLayer.ts'
import { DOUBLE_TAP_MS } from '#kit/touch/useStill.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { BigPhoto, EmptyTray, JustTaken } from './BigPhoto.tsx'
import { HelpButton } from './HelpButton.tsx'
import { InfoPanel } from './InfoPanel.tsx'
import type { Panna } from './Panna.ts'
import { PhotoActions } from './PhotoActions.tsx'
import { SendBar } from './SendBar.tsx'
import { SetAside } from './SetAside.tsx'
import { ThumbStrip } from './ThumbStrip.tsx'
import { TrayHeader } from './TrayHeader.tsx'
import type { TrayInput } from './TrayInput.ts'
import { trayTexts } from './texts/index.ts'
import { TrayContext, useOpenedTray } from './useTray.ts'
import styles from './V2TrayScreen.module.css'

/** Pages are collected here, checked while one still stands at the paper, and sent together. */
export default observer(function V2TrayScreen({ close, ...input }: ScreenProps<TrayInput, readonly TrayPanna[]>) {
  const { tray, words } = useOpenedTray(input)
  const { state } = tray
  const { clock } = useApp().platform
  const t = useTexts(trayTexts)
  const sheet = useTexts(saleSheetTexts)
  const photos = useTexts(photoTexts)
  const common = useTexts(commonTexts)
  // A photo that was just taken isn't among the pages yet.
  const isEmpty = state.pages.length === 0 && state.setAside.length === 0 && !state.busy

  // Keeping the photos for the network comes first and needs no question. Only if that doesn't
  // apply, and there is something to lose, is the user asked.
  const leave = async () => {
    const closeKept = () => {
      snack(t.photosKept(state.notes.length), { tone: 'info', ms: 6000 })
      close()
    }
    if (await state.keepForNetwork()) return closeKept()
    if (!isEmpty) {
      // For an unchecked tray the second button offers to keep the photos for later, so "no" then
      // leaves the screen too. Otherwise it just stays in the tray.
      const mayWait = state.isUnchecked
      const no = mayWait ? t.keepForLater : sheet.keep
      const question = { title: sheet.discardPhotos, yes: sheet.discard, no, danger: true }
      const ids = { yesTestId: 'tray-chhodo-haan', noTestId: 'tray-chhodo-nahi' }
      const isGivenUp = await confirm({ ...question, ...ids })
      // The comparison with false matters: only a tap on "no" puts the photos aside. A question
      // closed without an answer falls through to the return below and changes nothing. If putting
      // aside fails, the screen stays open with an error, so the photos aren't lost.
      if (isGivenUp === false && mayWait) {
        return (await state.putAside()) ? closeKept() : snack(photos.noRoom, { tone: 'error' })
      }
      if (!isGivenUp) return
    }
    // Awaited before closing, and reached only with an empty tray or after a clear "yes".
    await state.giveUp()
    close()
  }
  const send = async () => {
    // A tap while something is missing leads to the page that blocks, instead of doing nothing.
    if (!state.isReady) return state.showBlockingPage()
    const pages = await tray.sending.collect()
    // Without collected pages the screen stays open, and the user can try again.
    if (pages) close(pages)
  }
  const edit = async (page: Panna) => {
    if (!(await tray.camera.edit(page, common.edit))) snack(words.text('tray.edit_failed'), { tone: 'error' })
  }
  const remove = async (page: Panna) => {
    await state.remove(page)
    // The next page stands under the same button now, and a finger that taps twice doesn't mean it.
    await clock.wait(DOUBLE_TAP_MS)
  }
  // An empty tray has nothing to keep or discard, so going back needs no handler of its own.
  useBack(isEmpty ? undefined : leave)
  useLayerWork(keptAnyway)

  const { current } = state
  // A page taken as a normal photo has no check results to explain, so it gets the photo actions
  // instead of the help button and the info panel.
  const isNormalPhoto = current && state.stateOf(current).isNormalPhoto
  // Photos set aside open this area on their own, even when no page is current and the info panel
  // is closed.
  const details = (state.isInfoOpen && current && !isNormalPhoto) || state.setAside.length > 0
  return (
    <TrayContext value={{ tray, words, retake: tray.camera.retake, edit, remove }}>
      <main className={styles.tray} data-testid="v2-tray">
        <TrayHeader onClose={leave} />
        <div className={styles.photo}>
          <JustTaken />
          {current ? <BigPhoto page={current} /> : <EmptyTray />}
        </div>
        {current && (
          <div className={styles.actions}>
            {isNormalPhoto ? <PhotoActions page={current} /> : <HelpButton page={current} />}
          </div>
        )}
        {details && (
          <div className={styles.details} data-testid="tray-inline-details-scroll">
            {state.isInfoOpen && current && !isNormalPhoto && <InfoPanel page={current} />}
            <SetAside />
          </div>
        )}
        {state.pages.length > 1 && <ThumbStrip />}
        {input.initialPaths?.length ? (
          <textarea
            className={styles.caption}
            rows={2}
            placeholder={t.captionHint}
            aria-label={t.captionHint}
            autoCapitalize="none"
            data-testid="tray-caption"
            value={state.caption}
            onChange={({ target }) => state.setCaption(target.value)}
          />
        ) : null}
        <SendBar onSend={send} />
      </main>
    </TrayContext>
  )
})
