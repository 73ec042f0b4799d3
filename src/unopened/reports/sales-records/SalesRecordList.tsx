/*
 * Lists sales records in the way the server's settings describe, and lets a person with the right
 * approve or reject the pending ones. Records arrive through a loader given from outside; each
 * becomes a card, and all cards share one RecordsState, which holds the open record and a checked
 * sheet per record id. Approval goes through that sheet, whether started from the card's button or
 * from its opened rows, while rejection sends a reason and needs no sheet. The list does not edit
 * its records after a decision: a changed revision in SalesTaazgi makes the loader run again.
 */
import { reaction } from 'mobx'
import { observer } from 'mobx-react-lite'
import { useEffect, useMemo, useState } from 'react'
import { approveOlderSheet, OlderSheetRows } from '#classic/features/sales/sheet-check/screens.ts'
import { askSure } from '#classic/kit/forms/askSure.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { asNumber, asText } from '#core/json/convert.ts'
import type { JsonObject } from '#core/json/JsonFields.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { parchePanktiyan, peeliBaaki } from '#data/sales/sale-sheets/sheetRows.ts'
import { SaleDecisions } from '#data/sales/sales/SaleDecisions.ts'
import { SalesTaazgi } from '#data/sales/sales/SalesTaazgi.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { CalendarIcon, CheckIcon, CloseIcon, ReceiptIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { type Loading, LoadView } from '#kit/layout/LoadView.tsx'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import { StateView } from '#kit/layout/StateView.tsx'
import { statusLook } from '#kit/theme/statusLook.ts'
import { useApp } from '#l10n/useApp.ts'
import { RecordsState } from './RecordsState.ts'
import {
  formatRecordAmount,
  type RecordSettings,
  readRecord,
  readRecordSettings,
  recordStatus,
} from './recordSettings.ts'
import styles from './records.module.css'

export interface SalesRecordListProps {
  /** The node's properties, as the server sends them. */
  settings: JsonObject
  /**
   * The loader of the records, owned by whoever shows this list. The list asks it to load again
   * but does not create it.
   */
  of: Loading<readonly JsonObject[]>
}

/**
 * Stands in when the server's `empty_text` is missing or empty.
 */
const NONE = 'कोई पर्चा नहीं मिला'

/**
 * Used both by the card's Approve button and by the opened rows, so the same question is asked on
 * either way to an approval.
 */
const APPROVE = {
  title: 'Approve Sale',
  text: 'Are you sure you want to approve this sales record?',
  yes: 'Approve',
  no: 'Cancel',
}

/** A shop's sales, as the server wants them shown. It loads anew after each change of a sale. */
export default observer(function SalesRecordList({ settings: json, of }: SalesRecordListProps) {
  const app = useApp()
  // Read again only when the settings object itself is another one, so a caller that builds a new
  // object at each render loses the benefit.
  const settings = useMemo(() => readRecordSettings(json), [json])
  // Made once and kept between renders. A new one each time would forget which record is open and
  // drop the sheets with the answers already given. The path is the one from the first render.
  const [state] = useState(() => new RecordsState(app, settings.path))
  // A MobX reaction does not run its effect at the start, only when the revision later differs, so
  // the first load is not begun here. The disposer it returns is handed to React as the cleanup,
  // which ends the watching when the list goes away or gets another loader.
  useEffect(
    () =>
      reaction(
        () => app.get(SalesTaazgi).revision,
        () => of.load(),
      ),
    [app, of],
  )
  return (
    <div className={styles.list} data-look="older" data-testid="sales-records">
      <LoadView of={of} empty={<StateView icon={<ReceiptIcon width={56} />} text={asText(json.empty_text) || NONE} />}>
        {(records) =>
          records.map((record, at) => (
            <RecordCard key={readRecord(record, settings).id || at} json={record} settings={settings} state={state} />
          ))
        }
      </LoadView>
    </div>
  )
})

interface CardProps {
  json: JsonObject
  settings: RecordSettings
  /**
   * The same object for all cards: opening one record therefore closes the one that was open.
   */
  state: RecordsState
}

const RecordCard = observer(function RecordCard({ json, settings, state }: CardProps) {
  const app = useApp()
  const record = readRecord(json, settings)
  const { id } = record
  // The colours follow the second name and not the label. For example, "submitted" has its own
  // label but looks like "pending", and an unknown status is shown as the server wrote it.
  const [label, like] = recordStatus(record.status)
  const { ink } = statusLook('records', like)
  // Compares the status itself, not the look: "submitted" shares the colours of "pending" yet gets
  // no rows and no buttons. A record without a status counts as pending, because `readRecord`
  // fills that in.
  const isPending = record.status.toLowerCase() === 'pending'
  // A record that is no longer pending after a reload shows no rows, even if its id is still the
  // opened one. While rows are open the card's own two buttons are hidden, so there is one place
  // to decide.
  const isOpen = isPending && state.opened === id
  const mayDecide = app.get(AuthProvider).may('approveSales')

  // The common end of both ways to approve. It closes the rows and says so, but does not touch the
  // record, whose new status comes with the next load.
  const approved = () => {
    state.close()
    SnackbarHelper.showSuccess('मंज़ूर हो गया')
  }
  // Uses the same sheet that the opened rows show, so answers given there earlier count here, and
  // after a refusal the rows open on that very sheet. An end other than the three named below
  // changes nothing on the card.
  const approve = async () => {
    app.platform.haptics.medium()
    const end = await approveOlderSheet(app, state.sheetOf(id), APPROVE, asNumber(json[settings.amount]))
    if (end === 'saved') approved()
    // There stands why, which rows it is about, and whether anybody knows.
    if (end === 'refused' || end === 'unknown') state.open(id)
  }
  const reject = async () => {
    app.platform.haptics.medium()
    const isDone = await askSure({
      title: 'Reject Sale',
      text: 'Please provide a reason for rejecting this sales record.',
      reason: { label: 'Reason', hint: 'e.g. Wrong closing stock, needs re-entry' },
      yes: 'Reject',
      no: 'Cancel',
      danger: true,
      // The path has passed the check in `readRecordSettings`, so a full web address sent by the
      // server has already been replaced by the usual path.
      save: (saving, reason) => app.get(SaleDecisions).sendBack(saving, id, reason, settings.path),
      testId: 'record-decision',
    })
    // False when the dialog ends without a rejection; then nothing is said.
    if (isDone) SnackbarHelper.showSuccess('वापस भेज दिया')
  }
  return (
    <Card pad={14} testId={`record-${id}`}>
      <div className={styles.card}>
        <div className={styles.line}>
          <h3>{record.title}</h3>
          <Tag label={label} fill={`rgb(from ${ink} r g b / 15%)`} ink="var(--ink)" />
        </div>
        {record.subtitle && <p className={styles.soft}>{record.subtitle}</p>}
        <div className={styles.line}>
          {record.date && (
            <span className={styles.soft}>
              <CalendarIcon width={16} /> {record.date}
            </span>
          )}
          <span className={styles.soft}>{record.items} items</span>
        </div>
        <div className={styles.line}>
          <span className={styles.soft}>Total Sales</span>
          <strong>{formatRecordAmount(record.amount)}</strong>
        </div>
        {record.paid.length > 0 && (
          <p className={styles.line}>
            {record.paid.map(([kind, rupees]) => (
              <Tag key={kind} label={`${kind} ${formatRecordAmount(rupees)}`} />
            ))}
          </p>
        )}
        {isPending && id && <RowsButton json={json} id={id} state={state} />}
        {isOpen && (
          <OlderSheetRows
            sheet={state.sheetOf(id)}
            question={APPROVE}
            mayCount={mayDecide}
            mayDecide={mayDecide && !state.sheetOf(id).isOver}
            onApproved={approved}
          />
        )}
        {settings.showApprove && mayDecide && isPending && !isOpen && id && (
          <SideBySide min={110}>
            <CustomButton
              kind="outlined"
              danger
              icon={<CloseIcon />}
              label="Reject"
              testId={`record-reject-${id}`}
              onTap={reject}
            />
            <CustomButton
              accent="var(--navy)"
              icon={<CheckIcon />}
              label="Approve"
              testId={`record-approve-${id}`}
              onTap={approve}
            />
          </SideBySide>
        )}
      </div>
    </Card>
  )
})

/**
 * Opens and closes the rows of one pending record. It draws nothing for a record that carries no
 * rows, so such a card has just the decision buttons, if those are allowed.
 */
const RowsButton = observer(function RowsButton({
  json,
  id,
  state,
}: Pick<CardProps, 'json' | 'state'> & { id: string }) {
  const rows = parchePanktiyan(json)
  if (rows.length === 0) return null
  const isOpen = state.opened === id
  const yellow = peeliBaaki(rows)
  // The count is named only while the rows are closed and at least one is yellow: with 2 the label
  // ends in "2 पीली", with 0 the ending is left out.
  const label = isOpen ? 'पंक्तियाँ छिपाएँ' : yellow > 0 ? `पंक्तियाँ देखें — ${yellow} पीली` : 'पंक्तियाँ देखें'
  return (
    <CustomButton
      kind="text"
      label={label}
      testId={`record-rows-${id}`}
      onTap={() => (isOpen ? state.close() : state.open(id))}
    />
  )
})
