/*
 * Puts the scan of one shop on a page: a note if no shop is given, a waiting sign until the state
 * is ready, and then the sheets, the desk's answer and the closing button. The screen creates one
 * StockScanState and starts it in an effect; the parts below read from it and call it.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { V2Button } from '#kit/controls/Button.tsx'
import { ListNote } from '#kit/layout/ListNote.tsx'
import { V2Header } from '#kit/layout/TopBar.tsx'
import { V2Page } from '#kit/layout/V2Page.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { Waiting } from '#kit/stack/Waiting.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useApp } from '#l10n/useApp.ts'
import { AnswerBox } from './AnswerBox.tsx'
import { SheetCard } from './SheetCard.tsx'
import { StockScanState } from './StockScanState.ts'
import styles from './stockScan.module.css'

export default observer(function StockScanScreen({ shopId, close }: ScreenProps<{ shopId: string }, true>) {
  const app = useApp()
  const { configText: t } = app.get(Bhasha)
  // Built once per mount with the shop of the first render. It is made even without a shop, so the
  // effect and the page test `shopId` before they use it.
  const [scan] = useState(() => new StockScanState(app, shopId))
  useEffect(() => {
    if (shopId) scan.start()
  }, [scan, shopId])
  const bar = <V2Header title={t('stock.scan.title')} backTestId="stock-scan-back" onBack={close} />
  return (
    <V2Page top={bar} testId="stock-scan">
      {!shopId ? (
        <ListNote text={t('stock.no_shop')} />
      ) : scan.isReady ? (
        <ScanBody scan={scan} onDone={() => close(true)} />
      ) : (
        <Waiting />
      )}
    </V2Page>
  )
})

/**
 * Takes a ready state as a prop, which lets the gallery show it with a sample. Once `sentAll` is
 * set, the send button gives way to OK; before that, sending is offered as soon as one sheet has a
 * page.
 */
export const ScanBody = observer(function ScanBody({ scan, onDone }: { scan: StockScanState; onDone: () => void }) {
  const { configText: t } = useApp().get(Bhasha)
  const { sheets, submit, sentAll } = scan.setup
  return (
    <div className={styles.body}>
      <p className={styles.hint}>{t('stock.scan.hint', { max: scan.mostPages })}</p>
      {sheets.map((sheet) => (
        <SheetCard key={sheet.kind} scan={scan} sheet={sheet} />
      ))}
      {submit.status !== 'idle' && <AnswerBox scan={scan} />}
      {sentAll ? (
        <V2Button label={t('stock.submit.ok')} testId="stock-scan-ok" onTap={onDone} />
      ) : (
        sheets.some(({ pages }) => pages.length > 0) && <SendButton scan={scan} />
      )}
    </div>
  )
})

const SendButton = observer(function SendButton({ scan }: { scan: StockScanState }) {
  const { configText: t } = useApp().get(Bhasha)
  const { canSubmit, setup } = scan
  const { status } = setup.submit
  const isRepeat = status === 'timeout' || status === 'noServer'
  // Empty sheets don't hold anything up. With one sheet done and the others empty this is true, so
  // if sending is still barred, the text speaks of an empty page and not of waiting.
  const isRead = setup.sheets.every(({ pages, sent, status }) => pages.length === 0 || sent || status === 'done')
  return (
    <>
      {!canSubmit && status !== 'sending' && (
        <p className={styles.wait} data-tone="wait">
          {t(isRead ? 'stock.submit.empty_page' : 'stock.submit.wait')}
        </p>
      )}
      <V2Button
        label={t(isRepeat ? 'stock.submit.retry' : 'stock.submit')}
        testId="stock-scan-submit"
        onTap={canSubmit ? () => scan.send() : undefined}
      />
    </>
  )
})
