/*
 * Shows a photo full screen so that the user can accept it or take it again, and closes with true
 * or false. PreviewState works on an enhanced copy meanwhile, and its progress drives the dial,
 * the chip in the header and the accept button. The photo itself is on view from early on, with
 * the enhanced copy handed to the picture once there is one. The answer carries no picture, so the
 * caller goes on with the photo it already has.
 */
import { observer } from 'mobx-react-lite'
import { type CSSProperties, useDeferredValue, useEffect, useState } from 'react'
import { Dial } from '#classic/kit/layout/Dial.tsx'
import { CustomButton } from '#kit/controls/Button.tsx'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { Ring } from '#kit/controls/Ring.tsx'
import { CameraIcon, CheckIcon, CloseIcon, HourglassIcon, ZoomInIcon } from '#kit/icons.ts'
import type { ScreenProps } from '#kit/stack/Door.ts'
import shared from '#kit/theme/shared.module.css'
import { useApp } from '#l10n/useApp.ts'
import { imageQualityForSize } from './imageQuality.ts'
import { PreviewPicture } from './PreviewPicture.tsx'
import { PreviewState } from './PreviewState.ts'
import styles from './preview.module.css'
import type { DocumentPreviewInput } from './screens.ts'

type Props = ScreenProps<DocumentPreviewInput, boolean>

/** The clean copy is only shown, to judge by: what is accepted is the photo as it was taken. */
export default observer(function DocumentPreview({ photo, title, close }: Props) {
  const app = useApp()
  // Made once per mount, through the initializer, so that renders during the progress don't begin
  // the work anew. A different photo passed to the same mounted screen would not reach this state.
  const [state] = useState(() => new PreviewState(app, photo))
  // Started in an effect and not while rendering. What start returns goes to React as the cleanup
  // for when the screen goes away.
  useEffect(() => state.start(), [state])
  const { isProcessing, enhanced } = state
  // In a piece of its own: together with the dial it would hold up the finger.
  const hasPicture = useDeferredValue(true, false)
  // While the copy is being made, accept has no handler and shows "Processing...", but retake
  // works throughout, so nobody has to wait to reject a bad photo. Progress counts to 100 and the
  // dial wants a share: 45 gives 0.45.
  return (
    <main className={styles.page} data-look="dark" data-testid="document-preview">
      {hasPicture && <PreviewPicture photo={photo} enhanced={enhanced} />}
      {isProcessing && (
        <div className={styles.veil} role="status">
          <Dial
            share={state.progress / 100}
            label={state.status}
            size={100}
            stroke={4}
            tone="var(--accent)"
            track="rgb(255 255 255 / 20%)"
            testId="preview-dial"
          >
            <b className={styles.percent}>{state.progress}%</b>
          </Dial>
          <p>{state.status}</p>
          <p className={shared.soft13}>Enhancing for best quality</p>
        </div>
      )}
      <header className={styles.bar}>
        <IconButton label="Close" icon={<CloseIcon width={26} />} testId="preview-close" onTap={close} />
        <h1>{title}</h1>
        {isProcessing ? (
          <span className={styles.chip} style={{ '--tone': 'var(--accent)' } as CSSProperties}>
            <Ring size={16} />
            Enhancing
          </span>
        ) : (
          <Quality bytes={(enhanced ?? photo).size} />
        )}
      </header>
      <footer className={styles.foot}>
        {!isProcessing && (
          <p className={styles.hint}>
            <ZoomInIcon width={18} />
            Pinch to zoom
          </p>
        )}
        <CustomButton
          accent="var(--plate)"
          minHeight={54}
          icon={<CameraIcon />}
          label="Retake"
          testId="preview-retake"
          onTap={() => close(false)}
        />
        <CustomButton
          accent="var(--green-deep)"
          minHeight={54}
          icon={isProcessing ? <HourglassIcon /> : <CheckIcon />}
          label={isProcessing ? 'Processing...' : 'Accept'}
          testId="preview-accept"
          onTap={isProcessing ? undefined : () => close(true)}
        />
      </footer>
    </main>
  )
})

/**
 * Judges by the size in bytes alone, not by what the picture shows. It is given the enhanced
 * copy's size if there is one and otherwise the photo's, and appears only after processing has
 * ended.
 */
function Quality({ bytes }: { bytes: number }) {
  const { label, tone, Icon } = imageQualityForSize(bytes)
  return (
    <span className={styles.chip} style={{ '--tone': tone } as CSSProperties} data-testid="preview-quality">
      <Icon width={18} />
      {label}
    </span>
  )
}
