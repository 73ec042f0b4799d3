/*
 * Shows the first steps of the shops in view as a checklist, and leads from each open step to
 * where it gets done. Shops and revision go in through follow; the observer redraws when
 * FirstStepsState has a new haal. The same haal decides the count, the icon, the line below the
 * title and what a tap does. A step whose state couldn't be loaded offers another check instead of
 * its screen.
 */
import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { shuruatKaam, type V2KaamPankti, type V2ShuruatKaam } from '#data/people/first-steps/V2ShuruatHaal.ts'
import { bankScreen } from '#features/money/banks/screens.ts'
import { teamScreen } from '#features/people/team/screens.ts'
import { SetupChecklist } from '#kit/checklist/SetupChecklist.tsx'
import { V2Chip } from '#kit/controls/Tag.tsx'
import { CheckCircleIcon, EmptyCircleIcon, HelpIcon, RefreshIcon } from '#kit/icons.ts'
import { Row } from '#kit/layout/Row.tsx'
import { open } from '#kit/stack/open.tsx'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { FirstStepsState } from './FirstStepsState.ts'
import type { ShuruatCardProps } from './screens.ts'
import { firstStepTexts } from './texts/index.ts'
import styles from './V2ShuruatCard.module.css'

export default observer(function V2ShuruatCard({ shops, revision, openAccounts }: ShuruatCardProps) {
  const steps = useApp().get(FirstStepsState)
  // Runs for each new array, but follow compares the ids, so the same shops with the same revision
  // cost no request. The void keeps the promise from React, which takes what an effect returns for
  // its cleanup.
  useEffect(() => void steps.follow(shops, revision), [steps, shops, revision])
  const { ratio } = useTexts(commonTexts)
  const t = useTexts(firstStepTexts)
  const { haal } = steps
  // No card before the first answer, nor when nothing at all could be found out.
  if (!haal || shuruatKaam.every((kaam) => haal[kaam].haal === 'anjaan')) return null

  // Only hua counts: with two steps done, one anjaan and one baaki it is 2 of 4.
  const done = shuruatKaam.filter((kaam) => haal[kaam].haal === 'hua').length
  const total = shuruatKaam.length
  const placeOf = (kaam: V2ShuruatKaam) => {
    // A step that names no shop of its own leads to the first one that was asked about.
    const { haal: state, shopId = steps.shops[0]?.id } = haal[kaam]
    if (state === 'hua') return undefined
    // Has to come before the choice by kaam: an unknown step is asked about again, whichever it
    // is.
    if (state === 'anjaan') return steps.recheckShuruat
    if (kaam === 'stock' || kaam === 'bikri') return shopId ? () => openAccounts(shopId) : undefined
    // Coming back from the screen may have changed the step while shops and revision stayed the
    // same, so the check is forced.
    return () => open(kaam === 'team' ? teamScreen : bankScreen).then(steps.recheckShuruat)
  }
  return (
    <div className={styles.card}>
      <SetupChecklist
        compact
        startsOpen={steps.isAllNew}
        id="v2-shuruat"
        testId="v2-shuruat"
        title={t.gettingStarted}
        trailing={
          <span className={styles.count} data-testid="v2-shuruat-ginti">
            <span aria-hidden="true">{ratio(done, total)}</span>
            <span data-only-spoken="true">{t.doneOf(done, total)}</span>
          </span>
        }
        entries={shuruatKaam.map((kaam) => ({
          name: kaam,
          done: haal[kaam].haal === 'hua',
          row: <Step kaam={kaam} line={haal[kaam]} showShop={haal.multiShop} onTap={placeOf(kaam)} />,
        }))}
      />
    </div>
  )
})

interface StepProps {
  kaam: V2ShuruatKaam
  line: V2KaamPankti
  showShop: boolean
  onTap: (() => unknown) | undefined
}

/**
 * The last two share the empty circle; a chip in the row tells them apart.
 */
const ICONS = { hua: CheckCircleIcon, anjaan: HelpIcon, baaki: EmptyCircleIcon, parkhiKePaas: EmptyCircleIcon }

/**
 * The lower line follows the state. Done is only spoken, as the icon already shows it, and the
 * shop's name appears only when there are several shops. An unknown step gets the refresh icon in
 * place of the chevron, since its tap opens nothing.
 */
function Step({ kaam, line: { haal, shopNaam }, showShop, onTap }: StepProps) {
  const { done, couldNotLoad } = useTexts(commonTexts)
  const t = useTexts(firstStepTexts)
  const labels = { stock: t.setUpOpeningStock, team: t.addYourTeam, bank: t.addBankAccount, bikri: t.firstSale }
  // The icon adds the state, as in v2-shuruat-stock-baaki.
  const testId = `v2-shuruat-${kaam}`
  const Icon = ICONS[haal]
  return (
    <Row
      testId={testId}
      look="v2"
      lead={<Icon className={styles.icon} data-haal={haal} data-testid={`${testId}-${haal}`} />}
      title={labels[kaam]}
      sub={
        haal === 'hua' ? (
          <span data-only-spoken="true">{done}</span>
        ) : (
          <>
            {showShop && shopNaam && (
              <span className={styles.line} data-testid={`${testId}-dukaan`}>
                {shopNaam}
              </span>
            )}
            {haal === 'parkhiKePaas' && <V2Chip tone="warn" label={t.withParkhi} testId="v2-shuruat-parkhi" />}
            {haal === 'anjaan' && <span className={styles.line}>{couldNotLoad}</span>}
            {haal === 'baaki' && kaam === 'bikri' && <span className={styles.line}>{t.firstSaleExplained}</span>}
          </>
        )
      }
      trail={haal === 'anjaan' && <RefreshIcon className={styles.again} />}
      chevron={haal !== 'anjaan' && onTap !== undefined}
      onTap={onTap}
    />
  )
}
