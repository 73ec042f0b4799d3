/*
 * Provides the two questions asked before a sale is submitted: a notice of rows with warnings, and
 * a dialog that sums up the `SaleChecks`. The dialog ranks what was found. Rows that exceed the
 * stock or don't match take away the button to go on; negative closings and missing prices or
 * products leave it but mark it as dangerous; the remaining counts are only mentioned. The answer
 * runs from the buttons through `onAnswer` to the page stack, and is true only from the button to
 * go on.
 */
import { DialogFrame } from '#classic/kit/forms/DialogFrame.tsx'
import { Strip } from '#classic/kit/layout/Strip.tsx'
import { Told, tell } from '#classic/kit/stack/tell.tsx'
import type { App } from '#core/App.ts'
import type { SaleChecks } from '#data/sales/smart-sale/saleChecks.ts'
import { shownName } from '#data/sales/smart-sale/shownName.ts'
import { readSaleTexts } from '#data/sales/smart-sale/texts/index.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { CartIcon, CheckedSealIcon, OctagonIcon, WarningIcon } from '#kit/icons.ts'
import { pageStack } from '#kit/stack/PageStack.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import type { TextsOf } from '#l10n/texts.ts'
import { useTexts } from '#l10n/useTexts.ts'
import type { SubmitQuestions, WarnedRow } from './ResultState.ts'
import styles from './result.module.css'
import { saleResultTexts } from './texts/index.ts'

/**
 * Rows named in one finding before the rest are merely counted: 11 rows give eight lines and a
 * note about 3 more.
 */
const MOST_NAMED = 8

type Texts = TextsOf<typeof saleResultTexts>

/**
 * The texts for the titles and the notice's button are taken from the app here, because this
 * function is no component; the components inside the dialogs use the hook.
 */
export function submitQuestions(app: App): SubmitQuestions {
  const t = app.get(Bhasha).of(saleResultTexts)
  return {
    warn: (rows) =>
      tell(t.needConfirmation(rows.length), <Warned rows={rows} />, {
        icon: <WarningIcon width={22} />,
        button: t.backToReview,
        mustBeRead: true,
        testId: 'sale-warned',
      }),
    // The label of the dialog comes from `titleOf`, as does the heading that `ConfirmSubmit`
    // draws, so the two agree.
    confirm: (checks, rows) =>
      pageStack.push<boolean>({
        as: 'dialog',
        shape: { label: titleOf(t, checks), dismissable: 'back' },
        content: (close) => <ConfirmSubmit checks={checks} rows={rows} onAnswer={close} />,
      }),
  }
}

function Warned({ rows }: { rows: readonly WarnedRow[] }) {
  const names = useTexts(readSaleTexts)
  const { warnedExplained } = useTexts(saleResultTexts)
  return (
    <>
      <p>{warnedExplained}</p>
      {rows.map(({ name, warnings }, at) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: two rows may have one name
        <Strip key={at} tone="warn">
          <b>{shownName(names, name)}</b>
          {warnings.map((text, nth) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: the server may say a thing twice
            <small key={nth}>{text}</small>
          ))}
        </Strip>
      ))}
    </>
  )
}

/**
 * The gravest finding gives the title: exceeding, then mismatched, then negative. Rows without a
 * price or product leave it at the plain confirmation; those show in the icon, the findings and
 * the last line instead.
 */
const titleOf = (t: Texts, { exceeding, mismatched, negative }: SaleChecks): string => {
  if (exceeding.length) return t.exceedsStock
  if (mismatched.length) return t.verifyFirst
  return negative.length ? t.goesNegative : t.confirmSubmit
}

interface ConfirmProps {
  checks: SaleChecks
  rows: number
  /**
   * False sends the user back to the rows, true submits.
   */
  onAnswer: (goOn: boolean) => void
}

function ConfirmSubmit({ checks, rows, onAnswer }: ConfirmProps) {
  const t = useTexts(saleResultTexts)
  const common = useTexts(commonTexts)
  const names = useTexts(readSaleTexts)
  // The first five are lists of rows, each shown as a `Finding`. The last three are plain numbers
  // that get one line each and have no say in `mustFix` or `isBad`.
  const { exceeding, mismatched, negative, withoutPrice, withoutProduct, duplicates, unsold, unconfirmed } = checks
  // Lengths are added so that one filled list is enough: 0 + 2 > 0. Such rows remove the button to
  // go on, which leaves going back as the only button.
  const mustFix = exceeding.length + mismatched.length > 0
  // One row without a price and nothing else gives `mustFix` false and `isBad` true: the octagon
  // icon appears, and both buttons are there, the second one marked as dangerous and labelled
  // "submit anyway".
  const isBad = mustFix || negative.length + withoutPrice.length + withoutProduct.length > 0
  const Icon = isBad ? OctagonIcon : CheckedSealIcon
  // The findings can stand here without conditions because `Finding` draws nothing for an empty
  // list. The three counts have no such guard of their own, hence the `> 0` before each.
  return (
    <DialogFrame
      title={
        <>
          <Icon width={24} />
          {titleOf(t, checks)}
        </>
      }
    >
      <Told testId="sale-checks">
        <p className={styles.count}>
          <CartIcon width={18} /> {t.submittingItems(rows)}
        </p>
        <Finding
          title={t.rowsExceed(exceeding.length)}
          text={t.rowsExceedExplained}
          lines={exceeding.map(({ row, cap = 0, systemStock }) => [
            shownName(names, row.brandName),
            t.exceedFigures(systemStock, received(row), cap, row.quantity),
          ])}
        />
        <Finding
          title={t.rowsToVerify(mismatched.length)}
          text={t.rowsToVerifyExplained}
          lines={mismatched.map(({ row, open, close }) => [
            shownName(names, row.brandName),
            t.mismatchFigures(open, received(row), close, row.quantity),
          ])}
        />
        <Finding
          title={t.rowsNegative(negative.length)}
          text={t.rowsNegativeExplained}
          lines={negative.map((row) => [
            shownName(names, row.brandName),
            t.negativeFigures(row.opening, received(row), row.quantity, row.closing),
          ])}
        />
        <Finding
          title={t.rowsWithoutPrice(withoutPrice.length)}
          text={t.rowsWithoutPriceExplained}
          lines={withoutPrice.map(({ brandName, quantity }) => [shownName(names, brandName), `× ${quantity}`])}
        />
        <Finding
          title={t.rowsWithoutProduct(withoutProduct.length)}
          text={t.rowsWithoutProductExplained}
          lines={withoutProduct.map(({ brandName, quantity }) => [shownName(names, brandName), `× ${quantity}`])}
        />
        {unsold > 0 && <p>{t.rowsUnsold(unsold)}</p>}
        {unconfirmed > 0 && <p>{t.rowsUnconfirmed(unconfirmed)}</p>}
        {duplicates > 0 && <p>{t.listedTwice(duplicates)}</p>}
        <b data-bad={isBad || undefined}>{lastWord(t, checks, isBad)}</b>
      </Told>
      <CustomButton
        kind={mustFix ? 'filled' : 'outlined'}
        label={isBad ? t.goBackAndFix : t.goBack}
        testId="sale-fix"
        onTap={() => onAnswer(false)}
      />
      {!mustFix && (
        <CustomButton
          danger={isBad}
          label={isBad ? t.submitAnyway : common.continue}
          testId="sale-go-on"
          onTap={() => onAnswer(true)}
        />
      )}
    </DialogFrame>
  )
}

/**
 * Anything below 1 is shown as 0: a receipt of -4 gives 0, and 12 stays 12. NaN also becomes 0,
 * because `NaN >= 1` is false.
 */
const received = ({ receipt }: { receipt: number }) => (receipt >= 1 ? receipt : 0)

/**
 * Looks at the lists in the same order as `titleOf`, so heading and last line speak of the same
 * finding. Negative closings and missing prices or products all come in through `isBad`.
 */
function lastWord(t: Texts, { exceeding, mismatched }: SaleChecks, isBad: boolean): string {
  if (exceeding.length) return t.mustFix
  if (mismatched.length) return t.mustVerify
  return isBad ? t.askAnyway : t.askGoOn
}

interface FindingProps {
  title: string
  text: string
  /**
   * One pair per row, already in words; rows may share a name, so the name can't serve as a key.
   */
  lines: readonly (readonly [name: string, figures: string])[]
}

/**
 * An empty list gives false, which React doesn't draw. The comparison matters: `lines.length &&`
 * on its own would put a 0 on the page.
 */
function Finding({ title, text, lines }: FindingProps) {
  const { moreRows } = useTexts(saleResultTexts)
  return (
    lines.length > 0 && (
      <Strip tone="bad">
        <b>{title}</b>
        <small>{text}</small>
        {lines.slice(0, MOST_NAMED).map(([name, figures], at) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: two rows may have one name
          <small key={at}>
            <b>{name}</b> {figures}
          </small>
        ))}
        {lines.length > MOST_NAMED && <small>{moreRows(lines.length - MOST_NAMED)}</small>}
      </Strip>
    )
  )
}
