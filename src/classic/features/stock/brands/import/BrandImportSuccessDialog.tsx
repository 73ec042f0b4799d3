import { type CSSProperties, type ReactNode, useEffect, useRef } from 'react'
import type { BrandImportResult, ImportedBrand } from '#classic/data/stock/brands/BrandImport.ts'
import { Button } from '#kit/controls/Button.tsx'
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
import { throwConfetti } from './confetti.ts'
import { sizeText } from './sizeText.ts'
import styles from './success.module.css'

const [BRANDS, ERRORS] = [3, 2]
const COLOURS = ['--accent', '--green-live', '--warn', '--info', '--blue']

/** Closes by its buttons, or by the back gesture. */
export const showImportSuccess = (result: BrandImportResult, shopName: string): Promise<void | undefined> =>
  pageStack.push<void>({
    as: 'dialog',
    shape: { label: titleOf(result), dismissable: 'back' },
    content: (close) => <BrandImportSuccessDialog result={result} shopName={shopName} onClose={() => close()} />,
  })

const titleOf = ({ errorCount }: BrandImportResult): string =>
  errorCount > 0 ? 'Import Completed with Warnings' : 'Brands Imported Successfully!'

interface Props {
  result: BrandImportResult
  shopName: string
  onClose: () => void
}

function BrandImportSuccessDialog({ result, shopName, onClose }: Props) {
  const { totalRows, successCount, errorCount, errors, importedBrands } = result
  const hasWarnings = errorCount > 0
  const hasSome = successCount > 0
  return (
    <div className={styles.dialog} data-look="older" data-testid="import-success">
      {hasSome && <Confetti />}
      <header className={styles.head} data-warning={hasWarnings || undefined}>
        {hasWarnings ? <WarningIcon aria-hidden="true" /> : <PartyIcon aria-hidden="true" />}
        <h2>{titleOf(result)}</h2>
        <span>
          <ShopIcon width={18} height={18} aria-hidden="true" />
          Shop: {shopName}
        </span>
      </header>
      <div className={styles.body}>
        <div className={styles.stats}>
          <Stat icon={<ReceiptIcon />} tone="var(--info)" value={totalRows} label="Total Rows" />
          <Stat icon={<CheckCircleIcon />} tone="var(--green-live)" value={successCount} label="Success" />
          {hasWarnings && <Stat icon={<ErrorMarkIcon />} tone="var(--red-live)" value={errorCount} label="Errors" />}
        </div>
        {importedBrands.length > 0 && (
          <section className={styles.brands}>
            <h3>
              <LabelIcon aria-hidden="true" />
              <span>
                Imported Brands
                <small>Stock added to {shopName}</small>
              </span>
            </h3>
            {importedBrands.slice(0, BRANDS).map((brand, at) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: a brand may stand there twice
              <BrandRow key={at} brand={brand} />
            ))}
            {importedBrands.length > BRANDS && <i>+ {importedBrands.length - BRANDS} more brands</i>}
          </section>
        )}
        {errors.length > 0 && (
          <section className={styles.errors}>
            <h3>
              <WarningIcon aria-hidden="true" />
              Import Errors
            </h3>
            {errors.slice(0, ERRORS).map(({ row, message }, at) => (
              // biome-ignore lint/suspicious/noArrayIndexKey: a row may have several faults
              <p key={at}>
                Row {row}: {message}
              </p>
            ))}
          </section>
        )}
      </div>
      <footer className={styles.foot}>
        <SideBySide min={110}>
          {hasSome && (
            <Button
              kind="outlined"
              look="older"
              icon={<StockIcon aria-hidden="true" />}
              label="Add Stock"
              testId="import-add-stock"
              onTap={onClose}
            />
          )}
          <Button
            look="older"
            icon={<CheckIcon aria-hidden="true" />}
            label={hasSome ? 'Done' : 'Close'}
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
    if (!canvas.current || matchMedia('(prefers-reduced-motion: reduce)').matches) return
    const style = getComputedStyle(canvas.current)
    return throwConfetti(
      canvas.current,
      COLOURS.map((name) => style.getPropertyValue(name)),
    )
  }, [])
  return <canvas ref={canvas} className={styles.confetti} />
}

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

const BrandRow = ({ brand: { brandName, category, size, mrp } }: { brand: ImportedBrand }) => (
  <div className={styles.brand}>
    <span aria-hidden="true">{[...brandName].slice(0, 2).join('').toUpperCase()}</span>
    <span>
      <b>{brandName}</b>
      <small>
        {category} • {sizeText(size)} • ₹{mrp}
      </small>
    </span>
    <Tag tone="good" icon={<CheckCircleIcon aria-hidden="true" />} label="Added" />
  </div>
)
