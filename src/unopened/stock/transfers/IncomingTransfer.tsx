/*
 * Shows one transfer on its way to this shop and lets it be received or rejected as a whole. Each
 * line starts at the quantity that was sent; the counts typed here are kept in this component and
 * decide whether receiving is possible, but they are not passed on with the decision. Both ways
 * out meet in decide, which tells the outcome and then lets the parent know through onDecided. The
 * saving of the decision is shared by the fields, the button and the reject link.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import styles from '#classic/features/stock/transfers/transfers.module.css'
import { BvStepper } from '#classic/kit/controls/NumberStepper.tsx'
import { BvBrandName } from '#classic/kit/names/BvBrandName.tsx'
import { ServerClock } from '#core/server/ServerClock.ts'
import { bottleCount, type StockTransfer, type StockTransferItem } from '#data/stock/transfers/StockTransfer.ts'
import { transferDecision } from '#data/stock/transfers/transferDecision.ts'
import { BvLink } from '#kit/controls/BvLink.tsx'
import { Field } from '#kit/controls/Field.tsx'
import { SureButton, SureFields } from '#kit/forms/SureForm.tsx'
import { useWork } from '#kit/forms/useWork.ts'
import { BvCard } from '#kit/layout/Card.tsx'
import { BvHint, BvNote } from '#kit/layout/FormText.tsx'
import { askReason } from '#kit/stack/askReason.tsx'
import { snack } from '#kit/stack/snack.ts'
import { useIsStill } from '#kit/touch/StillRows.tsx'
import { useApp } from '#l10n/useApp.ts'
import { agePehle } from './agePehle.ts'
import { brandAndSize } from './transferWords.ts'

interface Props {
  transfer: StockTransfer
  /**
   * Called, and waited for, only after a decision has been reached, never after a failed try.
   */
  onDecided: () => unknown
}

/** Bottles that have been sent here. Only what was counted as it was sent can be received. */
export const IncomingTransfer = observer(function IncomingTransfer({ transfer, onDecided }: Props) {
  const { id, fromShopName, createdAt, requestedByName, items } = transfer
  const app = useApp()
  // Tied to the id of the first render, so another transfer needs its own mount.
  const [decision] = useState(() => transferDecision(app, id))
  // Holds only lines whose number was touched; the others fall back to what was sent.
  const [counted, setCounted] = useState<ReadonlyMap<string, number>>(new Map())
  const [reason, setReason] = useState('')
  const work = useWork(() => ({ counted: [...counted], reason }))
  const { saving } = decision
  const isStill = useIsStill()
  const sender = fromShopName || 'Doosri dukaan'
  // Two lines may be of one product.
  const rows = items.map((item, at) => {
    // A line without an id goes by its position, so two such lines keep separate counts.
    const key = item.id || String(at)
    return { item, key, mila: counted.get(key) ?? item.quantity }
  })
  // Every line has to match by itself: 12 and 6 sent but 11 and 7 counted doesn't fit, though the
  // sum is the same. The length is checked because every is true for an empty list, and a transfer
  // without its lines could then be received.
  const fits = rows.length > 0 && rows.every(({ item, mila }) => mila === item.quantity)
  const decide = async (end: 'approved' | 'rejected', why?: string) => {
    // The answer can differ from what was asked for, so the message below goes by decided and not
    // by end. Without an answer nothing is told and the parent isn't called.
    const decided = await decision.decide(end, why)
    if (!decided) return
    snack(
      decided === 'approved'
        ? `Mila — ${sender} se ${bottleCount(transfer)} bottle stock me jud gayi.`
        : `Reject ho gaya — stock ${sender} ke naam pe hi raha.`,
      { tone: 'success', ms: 5000 },
    )
    await onDecided()
  }
  const reject = async () => {
    const why = await askReason({
      title: 'Poora reject karein?',
      label: 'Wajah likhein',
      typed: reason,
      yes: 'Reject',
      no: 'Chhodo',
      danger: true,
      fieldTestId: 'transfer-reason',
      yesTestId: 'transfer-reject-yes',
    })
    // Undefined means the question was closed, which ends it quietly. An empty reason is an
    // answer, but a rejection needs words, so it gets an error.
    if (why === undefined) return
    if (!why) return snack('Wajah zaroori hai.', { tone: 'error' })
    // Kept before the decision is sent: if that fails, the question opens with the same words the
    // next time.
    setReason(why)
    await decide('rejected', why)
  }
  // While saving.state is 'unknown' the receive button works even if the counts don't fit, and the
  // reject link is gone, so no opposite decision can be started from here in the meantime. In
  // other states a count that doesn't fit leaves only rejecting, and the hint says so.
  return (
    <section className={styles.block} data-testid={`incoming-${id}`}>
      <div className={styles.incoming}>
        <b>Incoming transfer</b>
        {[`${sender} se`, createdAt && agePehle(createdAt, app.get(ServerClock).now()), requestedByName]
          .filter(Boolean)
          .join(' · ')}
      </div>
      <BvNote kind="amber" text="Aane pe gin ke confirm karein, pehle nahi" />
      {rows.length === 0 && (
        <BvNote kind="soft" text="Maal ki list nahi aayi — page neeche kheench kar dobara dekhein" />
      )}
      <SureFields of={saving} work={work}>
        {rows.map(({ item, key, mila }) => (
          <Counted
            key={key}
            item={item}
            mila={mila}
            reason={reason}
            onCount={(bottles) => setCounted(new Map([...counted, [key, bottles]]))}
            onReason={setReason}
          />
        ))}
      </SureFields>
      <SureButton
        look="bv"
        of={saving}
        label="Receive karein"
        failed="Receive nahi hua"
        testId={`incoming-receive-${id}`}
        errorTestId={`incoming-error-${id}`}
        onSave={isStill && (fits || saving.state === 'unknown') ? () => decide('approved') : undefined}
      />
      {!fits && rows.length > 0 && (
        <BvHint
          color="var(--bv-warn-ink)"
          text="Alag ginti ka rasta server par abhi nahi hai — bhejne wale se sahi karwa kar dobara, ya poora reject karein"
        />
      )}
      {saving.state !== 'unknown' && (
        <SureFields of={saving} work="none">
          <BvLink danger text="Poora reject karein" testId={`incoming-reject-${id}`} onTap={reject} />
        </SureFields>
      )}
    </section>
  )
})

interface CountedProps {
  item: StockTransferItem
  /**
   * The number counted, or the quantity sent as long as nobody has changed it.
   */
  mila: number
  /** One for all of the transfer; it only fills the question before a rejection. */
  reason: string
  onCount: (bottles: number) => void
  onReason: (reason: string) => void
}

/**
 * One line of the transfer. It keeps nothing itself: count and reason go up to the parent and come
 * back as props.
 */
function Counted({ item, mila, reason, onCount, onReason }: CountedProps) {
  const { productName, size, quantity } = item
  // Below zero when bottles are missing: 12 sent and 10 counted give -2, which the hint words as
  // "2 kam"; 13 counted give "1 zyada". At 0 the reason field is hidden, and the mark gets
  // undefined instead of false, because React would write a false data attribute out as text.
  const off = mila - quantity
  const name = brandAndSize(productName, size)
  const hint = `${Math.abs(off)} ${off < 0 ? 'kam' : 'zyada'} kyun? reason likhein`
  return (
    <BvCard>
      <div className={styles.counted}>
        <BvBrandName {...name} fontSize={14} />
        <span>
          Bheja <b>{quantity}</b>
        </span>
        <span className={styles.mila}>
          Mila
          <BvStepper
            value={mila}
            label={`Mila: ${name.name}${name.suffix}`}
            testId={`mila-${item.productId}`}
            onChange={onCount}
            onType={(digits) => onCount(Number(digits))}
          />
          <span className={styles.mark} data-off={off !== 0 || undefined}>
            {off === 0 ? '✓' : '⚠'}
          </span>
        </span>
      </div>
      {off !== 0 && <Field look="bv" label={hint} isLabelHidden value={reason} onChange={onReason} />}
    </BvCard>
  )
}
