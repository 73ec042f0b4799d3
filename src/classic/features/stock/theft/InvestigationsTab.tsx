/*
 * Lists the investigations, filtered by status, with a card for each. The chosen status and the
 * list both live in `TheftState`: a chip sets the status there, and the observer draws what the
 * state then holds. `LoadView` decides between the list, the failure and the empty view. The cards
 * only show a case; nothing about it is changed from here.
 */
import { observer } from 'mobx-react-lite'
import { type ReactNode, useEffect } from 'react'
import { Page } from '#classic/kit/layout/Page.tsx'
import { StateView } from '#classic/kit/layout/StateView.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { fillOf, inkOf } from '#classic/kit/theme/tones.ts'
import { formatWholeSignedRupees } from '#core/money/amountText.ts'
import { TheftState } from '#data/stock/theft/TheftState.ts'
import { INVESTIGATION_STATUSES } from '#data/stock/theft/theftKinds.ts'
import { type Investigation, isCaseOverdue } from '#data/stock/theft/theftRecords.ts'
import { Chip } from '#kit/controls/ChoiceChips.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { MoneyIcon, PaperSearchedIcon, PersonIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { Row } from '#kit/layout/Row.tsx'
import shared from '#kit/theme/shared.module.css'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useNow } from '#l10n/dates/useNow.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { theftTexts } from './texts/index.ts'
import styles from './theft.module.css'
import { STATUS_TONES } from './theftLooks.ts'
import { errorOf, SHOWN_MS } from './theftWords.ts'

/**
 * Undefined stands for no filter and is a chip like the others, labelled with the common word for
 * all. `as const` keeps the literal types, without which `one` would be any string and could not
 * look up a status text. The order is that of the chips.
 */
const FILTERS = [undefined, 'open', 'in_progress', 'resolved'] as const

export const InvestigationsTab = observer(function InvestigationsTab({ top }: { top: ReactNode }) {
  const t = useTexts(theftTexts)
  const common = useTexts(commonTexts)
  const app = useApp()
  const theft = app.get(TheftState)
  // `status` is compared with each filter below, so undefined marks the first chip as selected.
  const { status, investigations } = theft
  // Bound to the list object: should the state hand out another one, that is looked at in its
  // turn. A failure leaves the same object in place and so isn't retried by itself.
  useEffect(() => {
    // Coming back to the tab with a list already there shows it at once, without a new request.
    // Pulling to refresh loads regardless.
    if (!investigations.value && !investigations.isLoading) void investigations.load()
  }, [investigations])
  return (
    <Page pad="12px 16px 16px" top={top} onRefresh={investigations.load} testId="theft-investigations">
      <div className={styles.filters}>
        {FILTERS.map((one) => (
          <Chip
            key={one ?? 'all'}
            label={one ? t[INVESTIGATION_STATUSES[one]] : common.all}
            selected={status === one}
            testId={`theft-cases-${one ?? 'all'}`}
            onTap={() => theft.setStatus(one)}
          />
        ))}
      </div>
      <LoadView
        of={investigations}
        failed={errorOf(app, investigations)}
        empty={
          <StateView icon={<PaperSearchedIcon width={64} />} title={t.noInvestigations} text={t.createFromAnomaly} />
        }
      >
        {(all) => (
          <div className={styles.page}>
            {all.map((one) => (
              <CaseCard key={one.id} investigation={one} />
            ))}
          </div>
        )}
      </LoadView>
    </Page>
  )
})

/**
 * Not an observer, unlike the tab: it is drawn anew by its props and hooks. Whatever else it
 * should show from `TheftState` has to be read in the tab and handed in, or a change there would
 * go unseen. A tap only shows the case number in a message.
 */
function CaseCard({ investigation }: { investigation: Investigation }) {
  const t = useTexts(theftTexts)
  // Whether a case is overdue is worked out against this time while drawing, not read from a
  // stored flag.
  const now = useNow()
  // The name of the assignee may be missing, and its line is then left out; the estimated loss is
  // shown in any case, even when it is zero.
  const { id, caseNumber, title, description, status, assigneeName, estimatedLoss } = investigation
  // Two tables are looked up by the same status, one for the key of the text and one for the
  // colour. A new status needs an entry in both.
  const [label, tone] = [t[INVESTIGATION_STATUSES[status]], STATUS_TONES[status]]
  return (
    <Card pad={14} testId={`theft-case-${id}`} onTap={() => SnackbarHelper.showInfo(t.caseIs(caseNumber), SHOWN_MS)}>
      <span className={styles.card}>
        <Row
          inCard
          title={
            <>
              <small className={shared.soft13}>{caseNumber}</small>
              <br />
              {title}
            </>
          }
          side={<Tag label={label} ink={inkOf(tone)} fill={fillOf(tone)} />}
        />
        <span className={styles.text} data-lines="4">
          {description}
        </span>
        <span className={styles.facts}>
          {assigneeName && (
            <small>
              <PersonIcon width={14} /> {assigneeName}
            </small>
          )}
          <small>
            <MoneyIcon width={14} /> {formatWholeSignedRupees(estimatedLoss)}
          </small>
          {isCaseOverdue(investigation, now) && <Tag tone="bad" ink="var(--red-deep)" label={t.overdue} />}
        </span>
      </span>
    </Card>
  )
}
