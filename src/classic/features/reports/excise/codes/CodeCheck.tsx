/*
 * Lets somebody type a security code and has it checked through ExciseProvider, then shows the
 * details or says why there are none. The typed text belongs to the parent, which keeps it while
 * this view is gone. Two further buttons open the dialogs for adding codes in bulk and for marking
 * them damaged.
 */
import { type Dispatch, type SetStateAction, useEffect, useRef } from 'react'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { ExciseProvider } from '#data/stock/excise/ExciseProvider.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { AddBoxIcon, BrokenPictureIcon, CheckCircleIcon, NumbersIcon, QrIcon } from '#kit/icons.ts'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import shared from '#kit/theme/shared.module.css'
import { Bhasha } from '#l10n/Bhasha.ts'
import { failureText } from '#l10n/failures/failureText.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from '../excise.module.css'
import { TONES, tint } from '../exciseFigures.ts'
import { Panel } from '../Panel.tsx'
import { excisePageTexts } from '../texts/index.ts'
import { bulkAdd, markDamaged } from './codeDialogs.tsx'
import { showCode } from './codeLook.tsx'

interface Props {
  typed: string
  /**
   * Takes an updater function as well as a value. The check relies on that to see the newest text.
   */
  type: Dispatch<SetStateAction<string>>
}

export function CodeCheck({ typed, type }: Props) {
  const t = useTexts(excisePageTexts)
  const app = useApp()
  // Tells a check that is still waiting whether the view is there to receive its answer. The
  // effect sets it to true again on mounting, because React's StrictMode runs the cleanup once in
  // development and would otherwise leave it false.
  const isShown = useRef(false)
  useEffect(() => {
    isShown.current = true
    return () => {
      isShown.current = false
    }
  }, [])
  // Runs from the button in the field and from the enter key alike. An answer that comes after a
  // change of tab is dropped: no message, no dialog, and the typed code stays.
  const check = async () => {
    if (!typed) return SnackbarHelper.showWarning(t.codeNeeded, 4000)
    const answer = await app.get(ExciseProvider).validateSecurityCode(typed)
    // An answer without a status counts as 0 and so falls under "not checked", the same as a 500.
    // Just 404 and 422 are taken as a verdict on the code.
    const { data, statusCode = 0 } = answer
    if (!isShown.current) return
    // Without a clear word about the code, a genuine bottle would be called a false one.
    const failed = statusCode === 404 || statusCode === 422 ? t.wrongCode : t.codeNotChecked
    // Returns before the field is cleared, so a code that failed can be corrected or sent again.
    if (!data) return SnackbarHelper.showError(failureText(app.get(Bhasha), answer, failed), 4000)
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
              <QrIcon width={56} />
            </span>
            <h2>{t.scanOrEnter}</h2>
            <p className={shared.soft13}>{t.cameraText}</p>
          </div>
        </Panel>
        <Panel title={t.manualEntry}>
          <CustomTextField
            label={t.securityCode}
            hint={t.enterCode}
            icon={<NumbersIcon />}
            enterKey="done"
            value={typed}
            testId="code-field"
            trailing={
              <IconButton
                label={t.checkCode}
                tone={TONES.purple}
                icon={<CheckCircleIcon width={24} />}
                testId="code-check"
                onTap={check}
              />
            }
            onChange={type}
            onSubmit={check}
          />
        </Panel>
        <Panel title={t.quickActions}>
          <SideBySide min={200}>
            <CustomButton
              label={t.bulkAdd}
              icon={<AddBoxIcon />}
              accent={TONES.blue}
              testId="code-bulk"
              onTap={() => bulkAdd(app)}
            />
            <CustomButton
              label={t.markDamaged}
              icon={<BrokenPictureIcon />}
              accent={TONES.red}
              testId="code-damaged"
              onTap={() => markDamaged(app)}
            />
          </SideBySide>
        </Panel>
      </div>
    </div>
  )
}
