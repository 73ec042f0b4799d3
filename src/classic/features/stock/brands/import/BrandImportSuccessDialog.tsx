/*
 * Tells how an import went in a dialog: the counts, the first brands and errors, and confetti if
 * at least one row went in. `showImportSuccess` pushes it on the page stack and returns the
 * promise of that push, which the import screen awaits. The result is only read here. The confetti
 * runs in an effect of its own component, so closing the dialog also ends the drawing.
 */
import { type CSSProperties, type ReactNode, useEffect, useRef } from 'react'
import type { App } from '#core/App.ts'
import { formatExactRupees } from '#core/money/rupees.ts'
import type { BrandImportResult, ImportedBrand } from '#data/stock/brands/BrandImport.ts'
import { sizeLabel } from '#data/stock/stock/bottleSize.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import {
  CheckCircleIcon,
  CheckIcon,
  ErrorMarkIcon,
  LabelIcon,
  PartyIcon,
  ReceiptIcon,
  ShopIcon,
  StockIcon,
  WarningIcon,
} from '#kit/icons.ts'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import { pageStack } from '#kit/stack/PageStack.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import type { TextsOf } from '#l10n/texts.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { brandTexts } from '../texts/index.ts'
import { throwConfetti } from './confetti.ts'
import styles from './success.module.css'

/**
 * Rows shown of each list. Of 10 brands 3 are shown and `moreBrands` gets 7. Errors are cut to 2
 * without such a line; their full number stands in the figures above.
 */
const [BRANDS, ERRORS] = [3, 2]
/**
 * Names of CSS variables, not colours. A canvas can't resolve `var()`, so Confetti looks up their
 * values before it draws.
 */
const COLOURS = ['--accent', '--green-live', '--warn', '--info', '--blue']

/** Closes by its buttons, or by the back gesture. */
export const showImportSuccess = (app: App, result: BrandImportResult, shopName: string): Promise<void | undefined> => {
  // Taken from Bhasha directly, since this function runs outside a component, where the `useTexts`
  // hook can't be called.
  const t = app.get(Bhasha).of(brandTexts)
  return pageStack.push<void>({
    as: 'dialog',
    shape: { label: titleOf(t, result), dismissable: 'back' },
    // Wrapped so that nothing a button passes to its handler ends up as the dialog's answer.
    content: (close) => <BrandImportSuccessDialog result={result} shopName={shopName} onClose={() => close()} />,
  })
}

/**
 * Used for the label of the dialog and for its visible heading, so that the two can't differ.
 */
const titleOf = (t: TextsOf<typeof brandTexts>, { errorCount }: BrandImportResult): string =>
  errorCount > 0 ? t.importWithWarnings : t.importDone

interface Props {
  result: BrandImportResult
  shopName: string
  onClose: () => void
}

function BrandImportSuccessDialog({ result, shopName, onClose }: Props) {
  const t = useTexts(brandTexts)
  const common = useTexts(commonTexts)
  const { totalRows, successCount, errorCount, errors, importedBrands } = result
  // The two flags are independent. With 10 rows, 7 in and 3 wrong, both hold: a warning head, and
  // confetti as well. With none in and 3 wrong there is no confetti, and the button says close
  // instead of done.
  const hasWarnings = errorCount > 0
  const hasSome = successCount > 0
  // `|| undefined` leaves the `data-warning` attribute out. React would write a false as the text
  // "false", and a selector on the bare attribute would still match it.
  return (
    <div className={styles.dialog} data-look="older" data-testid="import-success">
      {hasSome && <Confetti />}
      <header className={styles.head} data-warning={hasWarnings || undefined}>
        {hasWarnings ? <WarningIcon /> : <PartyIcon />}
        <h2>{titleOf(t, result)}</h2>
        <span>
          <ShopIcon width={18} />
          {t.shopIs(shopName)}
        </span>
      </header>
      <div className={styles.body}>
        <div className={styles.stats}>
          <Stat icon={<ReceiptIcon />} tone="var(--info)" value={totalRows} label={t.totalRows} />
          <Stat icon={<CheckCircleIcon />} tone="var(--green-live)" value={successCount} label={t.success} />
          {hasWarnings && <Stat icon={<ErrorMarkIcon />} tone="var(--red-live)" value={errorCount} label={t.errors} />}
        </div>
        {importedBrands.length > 0 && (
          <section className={styles.brands}>
            <h3>
              <LabelIcon />
              <span>
                {t.importedBrands}
                <small>{t.stockAddedTo(shopName)}</small>
              </span>
            </h3>
            {importedBrands.slice(0, BRANDS).map((brand, at) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: a brand may stand there twice
              <BrandRow key={at} brand={brand} />
            ))}
            {importedBrands.length > BRANDS && <i>{t.moreBrands(importedBrands.length - BRANDS)}</i>}
          </section>
        )}
        {errors.length > 0 && (
          <section className={styles.errors}>
            <h3>
              <WarningIcon />
              {t.importErrors}
            </h3>
            {errors.slice(0, ERRORS).map(({ row, message }, at) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: a row may have several faults
              <p key={at}>
                {t.row(row)} {message}
              </p>
            ))}
          </section>
        )}
      </div>
      <footer className={styles.foot}>
        <SideBySide min={110}>
          {hasSome && (
            <CustomButton
              kind="outlined"
              icon={<StockIcon />}
              label={t.addStock}
              testId="import-add-stock"
              onTap={onClose}
            />
          )}
          <CustomButton
            icon={<CheckIcon />}
            label={hasSome ? common.done : common.close}
            testId="import-done"
            onTap={onClose}
          />
        </SideBySide>
      </footer>
    </div>
  )
}

function Confetti() {
  const canvas = useRef<HTMLCanvasElement>(null)
  useEffect(() => {
    // Who asked the system for less motion gets an empty canvas. Nothing was started then, so
    // there is nothing to clean up either.
    if (!canvas.current || matchMedia('(prefers-reduced-motion: reduce)').matches) return
    const style = getComputedStyle(canvas.current)
    // The function that comes back is the effect's cleanup: on unmounting it cancels the next
    // frame. The empty dependency list lets the confetti fall once per dialog.
    return throwConfetti(
      canvas.current,
      COLOURS.map((name) => style.getPropertyValue(name)),
    )
  }, [])
  return <canvas ref={canvas} className={styles.confetti} />
}

/**
 * `tone` is a CSS value, handed to the stylesheet as the variable `--tone`; the cast is there
 * because CSSProperties doesn't know custom names.
 */
interface StatProps {
  icon: ReactNode
  tone: string
  value: number
  label: string
}

const Stat = ({ icon, tone, value, label }: StatProps) => (
  <div style={{ '--tone': tone } as CSSProperties}>
    {icon}
    <b>{value}</b>
    {label}
  </div>
)

const BrandRow = ({ brand: { brandName, category, size, mrp } }: { brand: ImportedBrand }) => {
  const older = useTexts(olderTexts)
  // The name is spread into code points before it is cut, so a character made of two code units
  // isn't split: "royal" gives "RO". An mrp that is no number above 0 is shown as it came: "1,250"
  // turns into NaN and stands there as ₹1,250, not as a formatted NaN.
  return (
    <div className={styles.brand}>
      <span aria-hidden="true">{[...brandName].slice(0, 2).join('').toUpperCase()}</span>
      <span>
        <b>{brandName}</b>
        <small>
          {category} • {sizeLabel(size)} • {Number(mrp) > 0 ? formatExactRupees(Number(mrp)) : `₹${mrp}`}
        </small>
      </span>
      <Tag tone="good" icon={<CheckCircleIcon />} label={older.added} />
    </div>
  )
}
