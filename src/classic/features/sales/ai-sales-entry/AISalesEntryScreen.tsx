/*
 * Draws the page for one of three phases, upload, processing or error, all read from a single
 * AiEntryState. Taps call methods of that state, it changes its fields, and the observers draw
 * again; the page itself decides only what to ask before an action. Back button, system back and
 * the cancel button of the reading share one way out. The page closes as submitted once the state
 * reports the sale, as a switch to manual entry from the error view, or without a result.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { BottomActionBar } from '#classic/kit/controls/BottomActionBar.tsx'
import { Page } from '#classic/kit/layout/Page.tsx'
import { StateView } from '#classic/kit/layout/StateView.tsx'
import { AddPhotoTile, NoPhotosYet } from '#classic/kit/photos/AddPhotos.tsx'
import { openTakenPhotos } from '#classic/kit/photos/openTakenPhotos.ts'
import { PagesBeingRead } from '#classic/kit/photos/PagesBeingRead.tsx'
import { PhotoTile } from '#classic/kit/photos/PhotoTile.tsx'
import { saleWords } from '#classic/kit/sales/saleWords.ts'
import { MOST_PHOTOS } from '#data/sales/smart-sale/SmartSaleService.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { useWork } from '#kit/forms/useWork.ts'
import { BellIcon, CameraIcon, DeleteIcon, ErrorMarkIcon, GalleryIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import { SectionScreenHeader } from '#kit/layout/TopBar.tsx'
import { photoTexts } from '#kit/photos/texts/index.ts'
import { choose } from '#kit/stack/choose.tsx'
import { confirm } from '#kit/stack/confirm.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { useBack } from '#kit/stack/useLayer.ts'
import shared from '#kit/theme/shared.module.css'
import { Bhasha } from '#l10n/Bhasha.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import type { TextsOf } from '#l10n/texts.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { type AiEntryInput, AiEntryState } from './AiEntryState.ts'
import styles from './aiEntry.module.css'
import { askToProcess } from './askToProcess.tsx'
import { aiEntryTexts } from './texts/index.ts'

type Props = ScreenProps<AiEntryInput, 'submitted' | 'switch_manual'>

/** One day's sale from photos of the register's pages. */
export default observer(function AISalesEntryScreen({ close, ...input }: Props) {
  const app = useApp()
  // Made once, in the initialiser, and kept for as long as the page stands: a later change of the
  // input doesn't reach it.
  const [state] = useState(() => new AiEntryState(app, input, () => close('submitted')))
  // What start returns is the cleanup: on leaving, the state stops showing progress and lets the
  // phone sleep again.
  useEffect(() => state.start(), [state])
  const t = useTexts(aiEntryTexts)
  const { retry } = useTexts(commonTexts)
  const { phase, photos } = state
  // Goes by phase. Upload without photos and the error view close at once, without a question.
  // Upload with photos asks, then discards them and closes. Processing asks, then only stops the
  // reading: the page stays and returns to the upload phase with its photos, so a second back is
  // needed to leave.
  const leave = async () => {
    const question = phase === 'upload' && photos.length === 0 ? undefined : questionsOf(t)[phase]
    if (question && !(await confirm({ ...question, ...toLeave, no: t.keepEditing }))) return
    if (phase === 'processing') return state.stop()
    if (phase === 'upload' && photos.length > 0) state.discard()
    close()
  }
  useBack(leave)
  const work = useWork(() => (phase === 'upload' ? { photos: photos.length } : {}))
  // The reading is started only after a yes, and isn't awaited: how it goes on and how it ends is
  // shown through the state's phase. The button for it is there only with at least one photo, so
  // it can't begin with none.
  const process = async () => {
    if (await askToProcess(app, input, photos.length)) void state.process()
  }
  return (
    <Page
      work={work}
      top={
        <SectionScreenHeader
          title={t.title}
          onBack={leave}
          backTestId="ai-entry-back"
          actions={<BellIcon className={styles.bell} />}
        />
      }
      bottom={
        phase === 'upload' &&
        photos.length > 0 && <BottomActionBar label={t.proceed} testId="ai-entry-proceed" onTap={process} />
      }
      testId="ai-entry"
    >
      {phase === 'upload' && <Upload state={state} input={input} />}
      {phase === 'processing' && <Processing state={state} onCancel={leave} />}
      {phase === 'error' && (
        <StateView
          kind="loadError"
          icon={<ErrorMarkIcon width={64} />}
          title={t.failed}
          text={state.error}
          action={{ label: retry, onTap: state.retry, testId: 'ai-entry-retry' }}
          action2={{ label: t.switchToManual, onTap: () => close('switch_manual') }}
          testId="ai-entry-error"
        />
      )}
    </Page>
  )
})

/**
 * Common to both questions; the word for "no" is added when asking, as it depends on the language.
 */
const toLeave = { danger: true, mustAnswer: true, yesTestId: 'ai-entry-yes' }
/**
 * Keyed by phase, so that the present phase picks its question; undefined for the error phase
 * means that nothing is asked.
 */
const questionsOf = (t: TextsOf<typeof aiEntryTexts>) => ({
  processing: { title: t.askStop, text: t.stopExplained, yes: t.stop },
  upload: { title: t.askDiscard, text: t.discardExplained, yes: t.discard },
  error: undefined,
})

/**
 * The first one keeps the plain id and the following are counted from 2: places 0 and 1 give
 * "ai-entry-ready" and "ai-entry-ready-2".
 */
const nth = (testId: string, at: number) => (at ? `${testId}-${at + 1}` : testId)

/**
 * Has two independent parts: readings that are finished and wait to be opened or thrown away, and
 * the photos for a new one. The first is shown whether or not there are photos.
 */
const Upload = observer(function Upload({ state, input }: { state: AiEntryState; input: AiEntryInput }) {
  const app = useApp()
  const t = useTexts(aiEntryTexts)
  const { camera, gallery } = useTexts(photoTexts)
  const common = useTexts(commonTexts)
  const { photos, ready } = state
  const view = useViewer(state)
  // Nothing happens when the choice is left without an answer. The limit needs no check here, as
  // the state cuts the list at MOST_PHOTOS; the tile for adding is also gone once it is reached.
  const add = async () => {
    const from = await choose<'camera' | 'gallery'>({
      as: 'sheet',
      title: t.addPhoto,
      options: [
        { value: 'camera', label: camera, icon: <CameraIcon />, testId: 'ai-entry-camera' },
        { value: 'gallery', label: gallery, icon: <GalleryIcon />, testId: 'ai-entry-gallery' },
      ],
    })
    if (from) await state.add(from)
  }
  // The shop's name is undefined until a shop is selected, and the filter keeps such a gap out of
  // the line. The words for the sale expect the date under the name day, so it is passed on under
  // that name.
  return (
    <>
      <p className={styles.strip} data-testid="ai-entry-sale">
        {[state.shopName, ...saleWords(app, { ...input, day: input.date }, 'dd MMM yyyy')].filter(Boolean).join(' · ')}
      </p>
      {ready.map((one, at) => (
        <div key={one.jobId} className={styles.ready}>
          <Card look="older" pad={14} fill="var(--good-fill)" line="var(--good)" testId={nth('ai-entry-ready', at)}>
            <div className={shared.stack12}>
              <Row
                inCard
                title={t.ready}
                sub={[one.run.sale.shopName, ...saleWords(app, one.run.sale, 'dd MMM yyyy')].join(' · ')}
              />
              <SideBySide>
                <CustomButton
                  kind="outlined"
                  label={t.discard}
                  testId={nth('ai-entry-give-up', at)}
                  onTap={() => state.giveUp(one)}
                />
                <CustomButton label={common.open} testId={nth('ai-entry-check', at)} onTap={() => state.check(one)} />
              </SideBySide>
            </div>
          </Card>
        </div>
      ))}
      {photos.length === 0 ? (
        <div className={styles.empty}>
          <NoPhotosYet
            title={t.uploadPhotos}
            text={t.takeOrChoose}
            hint={t.upTo(MOST_PHOTOS)}
            testId="ai-entry-add"
            onTap={add}
          />
        </div>
      ) : (
        <>
          <p className={styles.count} data-testid="ai-entry-count">
            {t.attached(photos.length, MOST_PHOTOS)}
          </p>
          <ul className={styles.photos}>
            {photos.map((photo, at) => (
              <PhotoTile
                // biome-ignore lint/suspicious/noArrayIndexKey: the same photo may come twice
                key={at}
                photo={photo}
                number={at + 1}
                place={`${at + 1}/${photos.length}`}
                testId={`ai-entry-photo-${at}`}
                removeTestId={`ai-entry-remove-${at}`}
                onView={() => view(at)}
                onRemove={() => state.remove(at)}
              />
            ))}
            {photos.length < MOST_PHOTOS && (
              <li>
                <AddPhotoTile label={common.add} testId="ai-entry-add" onTap={add} />
              </li>
            )}
          </ul>
        </>
      )}
    </>
  )
})

/** Shows the photos on the whole screen, beginning with one of them. */
function useViewer(state: AiEntryState) {
  // The app is taken by the hook here, since the function returned below runs at a tap, where
  // hooks can't be called; the texts are then fetched through it directly.
  const app = useApp()
  return (at: number) => {
    // The viewer is closed before the photo goes: it was opened with the list as it was, and
    // removing makes a new list in which the later photos have moved up by one.
    const remove = (place: number, close: () => void) => {
      close()
      state.remove(place)
    }
    return openTakenPhotos(app, state.photos, {
      at,
      maxZoom: 4,
      // Places count from 0: place 1 of 3 reads "2 / 3".
      title: (place, count) => `${place + 1} / ${count}`,
      actions: [
        {
          label: app.get(Bhasha).of(olderTexts).delete,
          icon: <DeleteIcon width={24} />,
          testId: 'ai-entry-delete',
          onTap: remove,
        },
      ],
      dots: true,
    })
  }
}

/**
 * Shows how far the reading is. Cancel leads to the page's own way out, so it asks first and then
 * stops the reading without closing the page.
 */
const Processing = observer(function Processing({ state, onCancel }: { state: AiEntryState; onCancel: () => unknown }) {
  const app = useApp()
  const t = useTexts(aiEntryTexts)
  const { cancel } = useTexts(commonTexts)
  // The sale named here is the one being read, not the one the page was opened for: a reading
  // taken up from an earlier visit may belong to another shop or day.
  const { status, progress, reading } = state
  return (
    <>
      {reading && (
        <p className={styles.strip}>{[reading.shopName, ...saleWords(app, reading, 'dd MMM yyyy')].join(' · ')}</p>
      )}
      <PagesBeingRead
        title={t.processing}
        status={status}
        progress={progress}
        testId="ai-entry-processing"
        stop={{ label: cancel, testId: 'ai-entry-cancel', onTap: onCancel }}
      />
    </>
  )
})
