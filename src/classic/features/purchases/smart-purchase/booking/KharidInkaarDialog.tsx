/*
 * Tells why a bill was refused and gives back what he wants done next. showKharidInkaar puts the
 * dialog on the page stack and passes its close function on as onAnswer, so that a tap both closes
 * the dialog and settles the promise. The kind of refusal picks the sign, the colour, the line of
 * text and the buttons. With numberPehle he can also write another bill number, and the answer
 * then carries it back to the caller, who has to send it: nothing is sent from here.
 */
import { type ComponentType, type SVGProps, useState } from 'react'
import { DialogFrame } from '#classic/kit/forms/DialogFrame.tsx'
import { readIsoDay } from '#core/time/businessDay.ts'
import { purchaseTexts } from '#data/stock/purchases/texts/index.ts'
import type { KharidInkaar, KharidInkaarKism } from '#data/stock/smart-purchase/applyOutcome.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { CheckCircleIcon, HourglassIcon, InfoIcon, LongReceiptIcon, ShopIcon } from '#kit/icons.ts'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import { pageStack } from '#kit/stack/PageStack.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { formatDayMonthYear } from '#l10n/dates/dayText.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'
import type { TextsOf } from '#l10n/texts.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { KharidInkaarJawab } from './Booking.ts'
import styles from './booking.module.css'

interface Props {
  inkaar: KharidInkaar
  /** The one that was sent. */
  billNumber: string | undefined
}

/** Says why the server doesn't enter a bill. undefined: he has closed it without an answer. */
export const showKharidInkaar = (props: Props): Promise<KharidInkaarJawab | undefined> =>
  pageStack.push<KharidInkaarJawab>({
    as: 'dialog',
    shape: { dismissable: 'back' },
    content: (close) => <KharidInkaarDialog {...props} onAnswer={close} />,
  })

/**
 * The Record type makes a new kind of refusal fail to compile until it has a sign and a colour
 * here.
 */
const SIGNS: Readonly<Record<KharidInkaarKism, readonly [ComponentType<SVGProps<SVGSVGElement>>, colour: string]>> = {
  chadhChuka: [CheckCircleIcon, 'var(--green-deep)'],
  chadhRaha: [HourglassIcon, 'var(--navy)'],
  numberPehle: [LongReceiptIcon, 'var(--amber-deep)'],
  dukaanAlag: [ShopIcon, 'var(--red-deep)'],
  anjaan: [InfoIcon, 'var(--red-deep)'],
}

function KharidInkaarDialog({
  inkaar,
  billNumber = '',
  onAnswer,
}: Props & { onAnswer: (answer?: KharidInkaarJawab) => void }) {
  const t = useTexts(purchaseTexts)
  const { ok } = useTexts(olderTexts)
  const dates = useTexts(dateTexts)
  const { cancel, sendAgain } = useTexts(commonTexts)
  const { kism, purchaseDate = '' } = inkaar
  // Starts with the number that was sent, so that he corrects it instead of writing it anew. The
  // text is kept as typed, spaces too, and is trimmed only where it is compared or sent.
  const [typed, setTyped] = useState(billNumber.trim())
  const number = typed.trim()
  // Both sides are trimmed before they are compared: after 'INV-204', neither ' INV-204 ' nor an
  // empty field counts as another number, but 'INV-204A' does.
  const isOther = number !== '' && number !== billNumber.trim()
  // Undefined unless there is another number. The button then has no action and the field's submit
  // does nothing, so the refused number can't go out again from here.
  const send = isOther ? () => onAnswer({ openList: false, newBillNumber: number }) : undefined
  const [Sign, colour] = SIGNS[kism]
  // A date that can't be read as a day is shown as it came. A missing one becomes an empty text,
  // which inkaarMessage leaves out.
  const day = readIsoDay(purchaseDate.trim())
  const date = day ? formatDayMonthYear(dates, day) : purchaseDate.trim()
  return (
    <DialogFrame>
      <div className={styles.inkaar} data-testid={`kharid-inkaar-${kism}`}>
        <Sign width={36} color={colour} />
        <p data-testid="kharid-inkaar-line">{inkaarMessage(inkaar, date, t)}</p>
        {kism === 'numberPehle' && (
          <CustomTextField
            label={t.billNumber}
            value={typed}
            message={isOther ? undefined : t.writeOtherBillNumber}
            enterKey="send"
            testId="kharid-inkaar-bill-number"
            onChange={setTyped}
            onSubmit={() => send?.()}
          />
        )}
        <SideBySide>
          {kism === 'chadhChuka' && (
            <CustomButton
              kind="outlined"
              label={t.openPurchaseList}
              testId="kharid-inkaar-suchi"
              onTap={() => onAnswer({ openList: true })}
            />
          )}
          {kism === 'numberPehle' ? (
            <>
              <CustomButton kind="outlined" label={cancel} testId="kharid-inkaar-radd" onTap={() => onAnswer()} />
              <CustomButton label={sendAgain} testId="kharid-inkaar-dobara" onTap={send} />
            </>
          ) : (
            <CustomButton label={ok} testId="kharid-inkaar-theek" onTap={() => onAnswer({ openList: false })} />
          )}
        </SideBySide>
      </div>
    </DialogFrame>
  )
}

function inkaarMessage(
  { kism, purchaseNumber = '', hint = '' }: KharidInkaar,
  date: string,
  t: TextsOf<typeof purchaseTexts>,
): string {
  const number = purchaseNumber.trim()
  // Empty parts drop out together with their comma: 'PUR-1046' without a date gives just
  // 'PUR-1046'.
  const there = [number, date].filter(Boolean).join(', ')
  if (kism === 'chadhChuka') return t.billAlreadyEntered(there)
  if (kism === 'chadhRaha') return t.billBeingEntered
  // Asks for the number and not for the joined text, because a date alone wouldn't name the
  // purchase that has used the bill number.
  if (kism === 'numberPehle') return number ? t.billNumberUsedBy(there) : t.billNumberUsed
  // Only anjaan gets as far as the hint, and a blank hint gives way to the general text.
  return kism === 'dukaanAlag' ? t.billOfOtherShop : hint.trim() || t.billNotEntered
}
