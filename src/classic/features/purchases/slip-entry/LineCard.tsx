import { observer } from 'mobx-react-lite'
import { askNumber } from '#classic/kit/forms/askNumber.tsx'
import { BvMini } from '#classic/kit/layout/Stat.tsx'
import { BvBrandName } from '#classic/kit/names/BvBrandName.tsx'
import { sizeShort } from '#classic/kit/names/sizeShort.ts'
import { formatRupees } from '#core/money/rupees.ts'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { CloseIcon } from '#kit/icons.ts'
import { BvCard } from '#kit/layout/Card.tsx'
import { useIsStill } from '#kit/touch/StillRows.tsx'
import type { PurchaseLine } from './SlipState.ts'
import styles from './slipEntry.module.css'

interface Props {
  line: PurchaseLine
  /** From 1. */
  number: number
  isMarked: boolean
  onRemove: () => unknown
}

const rupees = (amount: number) => formatRupees(amount, { paise: 'whenNeeded' })

const LOOKS = {
  missing: { fill: 'var(--bv-danger-wash)', line: 'var(--bv-danger-border)' },
  marked: { fill: 'var(--bv-info-surface)', line: 'var(--accent)' },
} as const

/** One brand of the bill: how many cases and bottles of it, and for how much. */
export const LineCard = observer(function LineCard({ line, number, isMarked, onRemove }: Props) {
  const { product, cases, bottles, rate, perCase, isRated, amount } = line
  const { displayName, name, boldStart, boldLength, size } = product
  const called = displayName || name
  const isStill = useIsStill()
  const ask = async (title: string, value: number, write: (value: number) => void, isDecimal?: 'exact') => {
    const typed = await askNumber({ title, value, isDecimal, testId: 'slip-number' })
    if (typed !== undefined) write(typed)
  }
  const box = (key: string) => ({ onSurface: !isRated, testId: `slip-${key}-${number}` })
  return (
    <BvCard
      pad={16}
      gap="0 0 8px"
      testId={`slip-line-${number}`}
      {...(isRated ? isMarked && LOOKS.marked : LOOKS.missing)}
    >
      <div className={styles.head}>
        <BvBrandName
          name={called}
          boldStart={boldStart}
          boldLength={boldLength}
          suffix={size && ` · ${sizeShort(size)}`}
          fontSize={13}
        />
        <b data-missing={!isRated || undefined}>{rupees(amount)}</b>
        <IconButton
          label={`Remove ${called}`}
          icon={<CloseIcon width={16} height={16} aria-hidden="true" />}
          tone="var(--ink-faint)"
          testId={`slip-remove-${number}`}
          onTap={isStill ? onRemove : undefined}
        />
      </div>
      <div className={styles.boxes}>
        <BvMini
          label="Cases"
          value={`${cases}`}
          flex={5}
          {...box('cases')}
          onTap={() => ask(`Cases (×${perCase})`, cases, line.setCases)}
        />
        <BvMini
          label="Bottles"
          value={`${bottles}`}
          flex={5}
          {...box('bottles')}
          onTap={() => ask('Bottles (kul)', bottles, line.setBottles)}
        />
        <BvMini
          label="Rate"
          value={isRated ? rupees(rate) : 'Missing'}
          error={!isRated}
          flex={6}
          {...box('rate')}
          onTap={() => ask('Rate (₹ / bottle)', rate, line.setRate, 'exact')}
        />
      </div>
      {!isRated && <p className={styles.warning}>Parcha se rate nahi padha gaya. Bharein, warna line ₹0 save hogi.</p>}
    </BvCard>
  )
})
