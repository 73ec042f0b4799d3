import { saleSheetTexts } from '#data/sales/sale-sheets/texts/index.ts'
import { type DaudHaalat, type DaudJob, needsTeam } from '#data/stock/register/DaudHaalat.ts'
import { setLabel } from '#data/stock/register/setLabel.ts'
import { stockTexts } from '#data/stock/stock/texts/index.ts'
import { toolTexts } from '#features/tools/screens.ts'
import { Button, V2Button } from '#kit/controls/Button.tsx'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { workTexts } from '#l10n/work/texts/index.ts'
import type { Setup } from './StockTabState.ts'
import styles from './stock.module.css'
import { stockTabTexts } from './texts/index.ts'

interface Props {
  setup: Setup
  onCheck: () => unknown
  /** Photographs the register; `again` for pages that nobody could read. Missing for whoever may not. */
  onRegister: ((again: boolean) => unknown) | undefined
  /** Whether the shop begins without a register: then its first goods come with a delivery. undefined: nobody was asked. */
  isNew?: boolean | undefined
  /** Missing for whoever may not, and for a shop that has a register. */
  onDelivery?: (() => unknown) | undefined
}

/** In place of the goods of a shop that has none in its books. */
export function StockSetup({ setup: { jaanch, run }, isNew, onCheck, onRegister, onDelivery }: Props) {
  const t = useTexts(saleSheetTexts)
  const own = useTexts(stockTabTexts)
  const { enterOpeningStock } = useTexts(stockTexts)
  const { received } = useTexts(toolTexts)
  const { noStockSetUp } = useTexts(workTexts)
  const { clock } = useApp().platform
  const failed = useFailedPages()(run)
  if (jaanch === 'anjaan') {
    return (
      <div className={styles.setup}>
        <Button kind="text" label={own.stateUnknown} testId="v2-stock-haalat-dobara" onTap={onCheck} />
      </div>
    )
  }
  const delivery = jaanch === 'nahiBheja' && onDelivery && (
    <V2Button
      outlined={!isNew}
      label={isNew ? received : own.firstDelivery}
      minHeight={54}
      testId="v2-stock-maal-aaya"
      onTap={onDelivery}
    />
  )
  return (
    <div className={styles.setup}>
      <p>{jaanch === 'parkhiKePaas' ? own.openingUnderReview : noStockSetUp}</p>
      {failed && (
        <>
          <p className={styles.failed} role="alert" data-testid="v2-stock-daud-gira">
            {failed}
          </p>
          {onRegister && (
            <Button kind="text" label={t.sendThosePages} testId="v2-stock-phir-bhejo" onTap={() => onRegister(true)} />
          )}
        </>
      )}
      {run && needsTeam(run, clock.now()) && <p data-testid="v2-stock-team-judegi">{t.teamWillGetInTouch}</p>}
      {isNew && delivery}
      {jaanch === 'nahiBheja' && onRegister && (
        <V2Button
          outlined={isNew}
          label={enterOpeningStock}
          minHeight={54}
          testId="v2-stock-lagao"
          onTap={() => onRegister(false)}
        />
      )}
      {!isNew && delivery}
    </div>
  )
}

/** "Beer pages 2–3 could not be read · Spirits / other pages 1 could not be read" */
function useFailedPages(): (run: DaudHaalat | undefined) => string {
  const t = useTexts(saleSheetTexts)
  const app = useApp()
  return (run) =>
    (run?.jobs ?? [])
      .filter(({ gira }) => gira)
      .map((job) =>
        t.pagesNotRead(setLabel(app, job.vargh === 'beer' ? 'beer' : 'non_beer'), pageNumbers(job, run!.jobs)),
      )
      .join(' · ')
}

/** As the shopkeeper counts them: from 1 in each set. The jobs count on from one set into the other. */
function pageNumbers({ vargh, dikhOffset, panne }: DaudJob, jobs: readonly DaudJob[]): string {
  const start = Math.min(...jobs.filter((job) => job.vargh === vargh).map((job) => job.dikhOffset))
  const first = dikhOffset - start + 1
  return panne === 1 ? `${first}` : `${first}–${first + panne - 1}`
}
