import { type Dispatch, type SetStateAction, useEffect, useRef } from 'react'
import { ExciseProvider } from '#classic/data/reports/excise/ExciseProvider.ts'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { tell } from '#classic/kit/stack/tell.tsx'
import { CustomButton } from '#kit/controls/Button.tsx'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { AddBoxIcon, BrokenPictureIcon, CameraIcon, CheckCircleIcon, NumbersIcon, QrIcon } from '#kit/icons.ts'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import { useApp } from '#l10n/useApp.ts'
import styles from '../excise.module.css'
import { TONES, tint } from '../exciseFigures.ts'
import { Panel } from '../Panel.tsx'
import { bulkAdd, markDamaged } from './codeDialogs.tsx'
import { showCode } from './codeLook.tsx'

interface Props {
  typed: string
  type: Dispatch<SetStateAction<string>>
}

export function CodeCheck({ typed, type }: Props) {
  const app = useApp()
  const isShown = useRef(false)
  useEffect(() => {
    isShown.current = true
    return () => {
      isShown.current = false
    }
  }, [])
  const check = async () => {
    if (!typed) return SnackbarHelper.showWarning('Please enter a code', 4000)
    const { data, message } = await app.get(ExciseProvider).validateSecurityCode(typed)
    if (!isShown.current) return
    if (!data) return SnackbarHelper.showError(message ?? 'Invalid security code', 4000)
    // The next one may be typed already.
    type((now) => (now === typed ? '' : now))
    void showCode(app, data)
  }
  return (
    <div className={styles.scroll}>
      <div className={styles.cards}>
        <Panel>
          <div className={styles.scan}>
            <span className={styles.round} style={{ color: TONES.purple, backgroundColor: tint(TONES.purple) }}>
              <QrIcon width={56} height={56} aria-hidden="true" />
            </span>
            <h2>Scan or Enter Security Code</h2>
            <p className={styles.soft}>Scan QR code or manually enter bottle security code</p>
            <CustomButton
              label="Scan with Camera"
              icon={<CameraIcon />}
              accent={TONES.purple}
              testId="code-camera"
              onTap={tellAboutCamera}
            />
          </div>
        </Panel>
        <Panel title="Manual Entry">
          <CustomTextField
            label="Security Code"
            hint="Enter code"
            icon={<NumbersIcon />}
            enterKey="done"
            value={typed}
            testId="code-field"
            trailing={
              <IconButton
                label="Check the code"
                tone={TONES.purple}
                icon={<CheckCircleIcon width={24} height={24} aria-hidden="true" />}
                testId="code-check"
                onTap={check}
              />
            }
            onChange={type}
            onSubmit={check}
          />
        </Panel>
        <Panel title="Quick Actions">
          <SideBySide>
            <CustomButton
              label="Bulk Add"
              icon={<AddBoxIcon />}
              accent={TONES.blue}
              testId="code-bulk"
              onTap={bulkAdd}
            />
            <CustomButton
              label="Mark Damaged"
              icon={<BrokenPictureIcon />}
              accent={TONES.red}
              testId="code-damaged"
              onTap={markDamaged}
            />
          </SideBySide>
        </Panel>
      </div>
    </div>
  )
}

const tellAboutCamera = () =>
  tell(
    'Camera Scanner',
    'Scanning with the camera needs an additional setup, which this app does not have yet. Please use manual entry for now.',
  )
