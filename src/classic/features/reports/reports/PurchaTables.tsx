import type { PurchaReportItem, PurchaReportPage } from '#data/stock/printed-registers/PurchaReport.ts'
import { inOrder, itemLabel, itemsOf } from '#data/stock/printed-registers/purchaItems.ts'
import { SideBySide } from '#kit/layout/SideBySide.tsx'
import { useTexts } from '#l10n/useTexts.ts'
import { reportTexts } from '../texts/index.ts'
import styles from './purcha.module.css'

const ROWS = 20
/** With less, no brand could be read. */
const NARROWEST_PX = 300

interface Props {
  page: PurchaReportPage
  stockManage: boolean
}

/** A sheet of the register: twenty lines on the left, the others on the right; on a phone below. */
export function PurchaTables({ page, stockManage }: Props) {
  const items = inOrder(itemsOf(page))
  const length = Math.max(2, Math.ceil(items.length / ROWS)) * ROWS
  const rows = Array.from({ length }, (_, at) => ({ number: at + 1, item: items[at] }))
  return (
    <div className={styles.tables}>
      <SideBySide min={NARROWEST_PX}>
        <Table rows={rows.slice(0, ROWS)} stockManage={stockManage} />
        <Table rows={rows.slice(ROWS)} stockManage={stockManage} />
      </SideBySide>
    </div>
  )
}

interface TableProps {
  rows: readonly { number: number; item: PurchaReportItem | undefined }[]
  stockManage: boolean
}

const Table = ({ rows, stockManage }: TableProps) => {
  const t = useTexts(reportTexts)
  return (
    <table className={styles.table}>
      <thead>
        <tr>
          <th>{t.rowNumber}</th>
          <th>{t.brandAndMrp}</th>
          <th>{t.columnOpen}</th>
          <th>{t.columnSale}</th>
          <th>{t.columnClose}</th>
        </tr>
      </thead>
      <tbody>
        {rows.map(({ number, item }) => (
          <tr key={number} data-testid={item && `purcha-line-${item.productId}`}>
            <td>{number}</td>
            <td>{item && <span className={styles.brand}>{brandText(item)}</span>}</td>
            <td>
              {(stockManage && item?.openingStock) || ''}
              {stockManage && item?.receipt ? <small>{movedText(item.receipt)}</small> : null}
            </td>
            <td data-sold={(item?.sale ?? 0) >= 1 || undefined}>{item?.sale || ''}</td>
            <td>{(stockManage && item?.closingStock) || ''}</td>
          </tr>
        ))}
      </tbody>
    </table>
  )
}

/** What came, or went to another shop; nothing for 0. */
export const movedText = (bottles: number): string =>
  bottles === 0 ? '' : `${bottles < 0 ? '−' : '+'}${Math.abs(bottles)}`

const brandText = (item: PurchaReportItem) =>
  item.rate > 0 ? `${itemLabel(item)} (₹${Math.round(item.rate)})` : itemLabel(item)
