import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { type GridCell, linesOf, type PageGrid } from '#classic/data/sales/smart-sale/pageGrid.ts'
import { Load } from '#core/async/Load.ts'
import { Button } from '#kit/controls/Button.tsx'
import { Ring } from '#kit/controls/Ring.tsx'
import { WarningIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { Page } from '#kit/layout/Page.tsx'
import { PageFoot } from '#kit/layout/PageFoot.tsx'
import { useLoad } from '#kit/layout/useLoad.ts'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { loadGrids } from './loadPages.ts'
import { PagesBar } from './PagesBar.tsx'
import styles from './pageScreens.module.css'
import type { PageGridInput } from './pageScreens.ts'

/** In pixels, so that the same column of two pages stands at the same place. */
const COLUMNS = [
  { key: 'brand', width: 150, head: 'Brand' },
  { key: 'open', width: 56, head: 'Open' },
  { key: 'recv', width: 56, head: 'Recv' },
  { key: 'total', width: 60, head: 'Total' },
  { key: 'sale', width: 64, head: 'Sale' },
  { key: 'rate', width: 64, head: 'Rate' },
  { key: 'amount', width: 80, head: 'Amount' },
  { key: 'closing', width: 60, head: 'Close' },
] as const

type Props = ScreenProps<PageGridInput, boolean>

export default observer(function PageGridPreviewScreen({ images, shopName, dateLabel, close }: Props) {
  const grids = useLoad(
    (app) => new Load(app, async () => (await loadGrids(app, images)).map(({ grid }) => grid)),
    [images],
  )
  const subtitle = `${shopName} • ${dateLabel}  •  ${images.length} page${images.length > 1 ? 's' : ''}`
  return (
    <Page
      look="older"
      pad="12px 8px 20px"
      top={<PagesBar title="Page Verification" subtitle={subtitle} onBack={() => close()} />}
      bottom={grids.value && !grids.isLoading && <Answers grids={grids.value} close={close} />}
    >
      <LoadView
        of={grids}
        failed="Could not load page grid preview"
        skeleton={
          <div className={styles.waiting} role="status">
            <Ring size={24} />
            Slicing image into cells…
          </div>
        }
      >
        {(grids) =>
          grids.map((grid, at) => {
            const page = at + 1
            return grid?.isOk ? (
              <GridCard key={page} page={page} grid={grid} />
            ) : (
              <NoGrid key={page} page={page} grid={grid} />
            )
          })
        }
      </LoadView>
    </Page>
  )
})

function Answers({ grids, close }: { grids: readonly (PageGrid | undefined)[]; close: (goesOn: boolean) => void }) {
  const good = grids.filter((grid) => grid?.isOk).length
  const cells = grids.reduce((sum, grid) => sum + (grid?.cellCount ?? 0), 0)
  const isWhole = good === grids.length
  return (
    <PageFoot>
      <div className={styles.answers}>
        <Button
          look="older"
          kind="outlined"
          fontSize={14}
          label="Looks off — retry"
          testId="page-grid-retry"
          onTap={() => close(false)}
        />
        <Button
          look="older"
          accent="var(--indigo)"
          fontSize={14}
          label={isWhole ? 'Looks good — review sales' : `Proceed (${good}/${grids.length} pages, ${cells} cells)`}
          testId="page-grid-proceed"
          onTap={good > 0 ? () => close(true) : undefined}
        />
      </div>
    </PageFoot>
  )
}

const NoGrid = ({ page, grid }: { page: number; grid: PageGrid | undefined }) => (
  <Card gap="0 0 12px" pad={16} radius={10}>
    <p className={styles.noGrid}>
      <WarningIcon width={20} height={20} aria-hidden="true" />
      <span>
        Page {page}: cell-grid detection failed{grid?.reason && ` (${grid.reason})`}.{'\n'}Review the extracted items as
        usual on the next screen.
      </span>
    </p>
  </Card>
)

function GridCard({ page, grid }: { page: number; grid: PageGrid }) {
  const lines = linesOf(grid)
  return (
    <Card gap="0 0 12px" radius={10} testId="page-grid">
      <div className={styles.gridHead}>
        <h2>Page {page}</h2>
        {lines.length} rows · {grid.cellCount} cells
      </div>
      <div className={styles.scroll}>
        <table className={styles.grid}>
          <thead>
            <tr>
              <th style={{ width: 36 }}>#</th>
              {COLUMNS.map(({ key, width, head }) => (
                <th key={key} style={{ width }}>
                  {head}
                </th>
              ))}
            </tr>
          </thead>
          <tbody>
            {lines.map(([row, cells]) => (
              <tr key={row}>
                <th scope="row">{row}</th>
                {COLUMNS.map(({ key }) => (
                  <td key={key} data-written={cells.get(key)?.hasWriting || undefined}>
                    <Crop cell={cells.get(key)} />
                  </td>
                ))}
              </tr>
            ))}
          </tbody>
        </table>
      </div>
    </Card>
  )
}

function Crop({ cell }: { cell: GridCell | undefined }) {
  const [isBroken, setIsBroken] = useState(false)
  if (!cell?.crop || isBroken) return null
  return <img src={`data:image/jpeg;base64,${cell.crop}`} alt="" loading="lazy" onError={() => setIsBroken(true)} />
}
