import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { MOST_PHOTOS } from '#classic/data/sales/smart-sale/SmartSaleService.ts'
import { BottomActionBar } from '#classic/kit/controls/BottomActionBar.tsx'
import { AddPhotoTile, NoPhotosYet } from '#classic/kit/photos/AddPhotos.tsx'
import { PagesBeingRead } from '#classic/kit/photos/PagesBeingRead.tsx'
import { PhotoTile } from '#classic/kit/photos/PhotoTile.tsx'
import { PhotoAddresses } from '#core/photos/PhotoAddresses.ts'
import { BellIcon, CameraIcon, DeleteIcon, ErrorMarkIcon, GalleryIcon } from '#kit/icons.ts'
import { Page } from '#kit/layout/Page.tsx'
import { StateView } from '#kit/layout/StateView.tsx'
import { SectionScreenHeader } from '#kit/layout/TopBar.tsx'
import { openPhotos } from '#kit/photos/openPhotos.ts'
import { choose } from '#kit/stack/choose.tsx'
import { confirm } from '#kit/stack/confirm.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { useBack } from '#kit/stack/useLayer.ts'
import { useApp } from '#l10n/useApp.ts'
import { type AiEntryInput, AiEntryState } from './AiEntryState.ts'
import styles from './aiEntry.module.css'
import { askToProcess } from './askToProcess.tsx'
import { saleWords } from './saleWords.ts'

type Props = ScreenProps<AiEntryInput, 'submitted' | 'switch_manual'>

/** One day's sale from photos of the register's pages. */
export default observer(function AISalesEntryScreen({ close, ...input }: Props) {
  const app = useApp()
  const [state] = useState(() => new AiEntryState(app, input, () => close('submitted')))
  useEffect(() => state.start(), [state])
  const { phase, photos } = state
  const leave = async () => {
    const question = questions[phase === 'upload' && photos.length === 0 ? 'error' : phase]
    if (question && !(await confirm({ ...question, ...toLeave }))) return
    if (phase === 'processing') state.stop()
    else close()
  }
  useBack(leave)
  const process = async () => {
    if (await askToProcess(input, photos.length)) void state.process()
  }
  return (
    <Page
      look="older"
      top={
        <SectionScreenHeader
          title="AI Sales Entry"
          onBack={leave}
          backTestId="ai-entry-back"
          actions={<BellIcon className={styles.bell} aria-hidden="true" />}
        />
      }
      bottom={
        phase === 'upload' &&
        photos.length > 0 && <BottomActionBar label="Proceed with AI" testId="ai-entry-proceed" onTap={process} />
      }
      testId="ai-entry"
    >
      {phase === 'upload' && <Upload state={state} input={input} />}
      {phase === 'processing' && <Processing state={state} onCancel={leave} />}
      {phase === 'error' && (
        <StateView
          kind="loadError"
          look="older"
          icon={<ErrorMarkIcon width={64} height={64} />}
          title="Processing Failed"
          text={state.error}
          action={{ label: 'Retry', onTap: state.retry, testId: 'ai-entry-retry' }}
          action2={{ label: 'Switch to Manual Entry', onTap: () => close('switch_manual') }}
          testId="ai-entry-error"
        />
      )}
    </Page>
  )
})

const toLeave = { no: 'Keep editing', danger: true, mustAnswer: true, yesTestId: 'ai-entry-yes' }
const questions = {
  processing: {
    title: 'Stop AI processing?',
    text: "The current extraction will be cancelled and you'll lose progress.",
    yes: 'Stop & discard',
  },
  upload: {
    title: 'Discard this capture?',
    text: 'Your selected receipt photos will be lost.',
    yes: 'Discard',
  },
  error: undefined,
}

const SOURCES = [
  { value: 'camera', label: 'Camera', icon: <CameraIcon />, testId: 'ai-entry-camera' },
  { value: 'gallery', label: 'Gallery', icon: <GalleryIcon />, testId: 'ai-entry-gallery' },
] as const

const Upload = observer(function Upload({ state, input }: { state: AiEntryState; input: AiEntryInput }) {
  const { photos } = state
  const view = useViewer(state)
  const add = async () => {
    const from = await choose({ as: 'sheet', title: 'Add Receipt Image', options: SOURCES })
    if (from) await state.add(from)
  }
  return (
    <>
      <p className={styles.strip} data-testid="ai-entry-sale">
        {[state.shopName, ...saleWords({ ...input, day: input.date }, 'dd MMM yyyy')].filter(Boolean).join(' · ')}
      </p>
      {photos.length === 0 ? (
        <div className={styles.empty}>
          <NoPhotosYet
            title="Upload Receipt Images"
            text="Take a photo or select from gallery"
            hint={`Up to ${MOST_PHOTOS} images`}
            testId="ai-entry-add"
            onTap={add}
          />
        </div>
      ) : (
        <>
          <p className={styles.count} data-testid="ai-entry-count">
            {photos.length}/{MOST_PHOTOS} images attached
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
                <AddPhotoTile label="Add" testId="ai-entry-add" onTap={add} />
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
  const app = useApp()
  return async (at: number) => {
    const shown = state.photos.map((photo) => app.get(PhotoAddresses).take(photo))
    const remove = (place: number, close: () => void) => {
      close()
      state.remove(place)
    }
    await openPhotos({
      photos: shown.map(({ address }) => address),
      at,
      maxZoom: 4,
      title: (place, count) => `${place + 1} / ${count}`,
      actions: [
        { label: 'Delete', icon: <DeleteIcon width={24} height={24} />, testId: 'ai-entry-delete', onTap: remove },
      ],
      dots: true,
    })
    for (const { release } of shown) release()
  }
}

const Processing = observer(function Processing({ state, onCancel }: { state: AiEntryState; onCancel: () => unknown }) {
  const { status, progress, reading } = state
  return (
    <>
      {reading && (
        <p className={styles.strip}>{[reading.shopName, ...saleWords(reading, 'dd MMM yyyy')].join(' · ')}</p>
      )}
      <PagesBeingRead
        title="Processing..."
        status={status}
        progress={progress}
        testId="ai-entry-processing"
        stop={{ label: 'Cancel', testId: 'ai-entry-cancel', onTap: onCancel }}
      />
    </>
  )
})
