/*
 * Pushes a dialog of camera advice, with its words coming from the caller's `text`, and hands back
 * the promise that `push` gives.
 */
import { Button } from '#kit/controls/Button.tsx'
import { pageStack } from '#kit/stack/PageStack.ts'
import styles from './ModernScanCamera.module.css'

/**
 * Each entry makes two text keys: 'steady' needs `camera.tip_steady` and `camera.tip_steady_body`.
 */
const TIPS = ['steady', 'light', 'sheet', 'auto']

export const showCameraTips = (text: (key: string) => string): Promise<void> =>
  pageStack.push<void>({
    as: 'dialog',
    shape: { label: text('camera.tips_title') },
    content: (close) => (
      <div className={styles.tips}>
        <h2>{text('camera.tips_title')}</h2>
        <dl>
          {TIPS.map((tip) => (
            <div key={tip}>
              <dt>{text(`camera.tip_${tip}`)}</dt>
              <dd>{text(`camera.tip_${tip}_body`)}</dd>
            </div>
          ))}
        </dl>
        <Button kind="text" label={text('camera.got_it')} testId="camera-got-it" onTap={close} />
      </div>
    ),
  })
