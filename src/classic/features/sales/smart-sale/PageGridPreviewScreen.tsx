/*
 * Shows how each photographed page was cut into cells, before the sale goes on. The photos are
 * turned into grids once per list of images, and each grid becomes a table of cropped pictures, or
 * a warning if the page could not be cut. The foot sums up the same grids and closes the screen
 * with the person's answer: true to go on, false if the pages look wrong. It appears when loading
 * has ended, even if loading failed.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { Page } from '#classic/kit/layout/Page.tsx'
import { Load } from '#core/async/Load.ts'
import { type GridCell, gridLines, type PageGrid } from '#data/sales/smart-sale/pageGrid.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { Ring } from '#kit/controls/Ring.tsx'
import { WarningIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { PageFoot } from '#kit/layout/PageFoot.tsx'
import { useLoad } from '#kit/layout/useLoad.ts'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { loadGrids } from './loadPages.ts'
import { PagesBar } from './PagesBar.tsx'
import styles from './pageScreens.module.css'
import type { PageGridInput } from './pageScreens.ts'
import { smartSaleTexts } from './texts/index.ts'

/** In pixels, so that the same column of two pages stands at the same place. */
const COLUMNS = [
  { key: 'brand', width: 150, head: 'brand' },
  { key: 'open', width: 56, head: 'columnOpen' },
  { key: 'recv', width: 56, head: 'columnReceived' },
  { key: 'total', width: 60, head: 'total' },
  { key: 'sale', width: 64, head: 'columnSale' },
  { key: 'rate', width: 64, head: 'rate' },
  { key: 'amount', width: 80, head: 'amount' },
  { key: 'closing', width: 60, head: 'columnClose' },
] as const

type Props = ScreenProps<PageGridInput, boolean>

export default observer(function PageGridPreviewScreen({ images, shopName, dateLabel, close }: Props) {
  const t = useTexts(smartSaleTexts)
  // Loaded again only when `images` is another array, so a caller that builds a new array on each
  // render would start the work anew each time. Only the grid of each loaded page is kept, and it
  // may be undefined.
  const grids = useLoad(
    (app) => new Load(app, async () => (await loadGrids(app, images)).map(({ grid }) => grid)),
    [images],
  )
  const subtitle = `${shopName} • ${dateLabel}  •  ${t.pages(images.length)}`
  return (
    <Page
      pad="12px 8px 20px"
      top={<PagesBar title={t.pageVerification} subtitle={subtitle} onBack={close} />}
      bottom={!grids.isLoading && <Answers grids={grids.value ?? []} close={close} />}
    >
      <LoadView
        of={grids}
        failed={t.gridDidNotLoad}
        skeleton={
          <div className={styles.waiting} role="status">
            <Ring size={24} />
            {t.slicing}
          </div>
        }
      >
        {(grids) =>
          grids.map((grid, at) => {
            // Pages are counted from 1 for people. The number also serves as the key, which holds
            // because the list is not reordered or filtered: a failed page keeps its place and its
            // number.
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

/**
 * Sums up the grids and offers both answers. A page that failed does not block going on; it only
 * changes the label of the button.
 */
function Answers({ grids, close }: { grids: readonly (PageGrid | undefined)[]; close: (goesOn: boolean) => void }) {
  const t = useTexts(smartSaleTexts)
  // Pages without a grid and pages whose grid is not ok both count as not good.
  const good = grids.filter((grid) => grid?.isOk).length
  // Adds the cells of every grid there is, including one that is not ok; a missing grid adds 0.
  const cells = grids.reduce((sum, grid) => sum + (grid?.cellCount ?? 0), 0)
  // After a failed load the list is empty and 0 equals 0, so `good > 0` is needed to keep the
  // button from saying that all looks good. With 2 good pages of 3 the label is `t.proceed(2, 3,
  // cells)`.
  const isWhole = good > 0 && good === grids.length
  return (
    <PageFoot>
      <div className={styles.answers}>
        <CustomButton
          kind="outlined"
          fontSize={14}
          label={t.looksOff}
          testId="page-grid-retry"
          onTap={() => close(false)}
        />
        <CustomButton
          accent="var(--indigo)"
          fontSize={14}
          label={isWhole ? t.looksGood : t.proceed(good, grids.length, cells)}
          testId="page-grid-proceed"
          onTap={() => close(true)}
        />
      </div>
    </PageFoot>
  )
}

/**
 * Stands in the list where the table of the page would be. The reason is known only if a grid came
 * back; without one the text gets an empty reason.
 */
function NoGrid({ page, grid }: { page: number; grid: PageGrid | undefined }) {
  const { gridFailed } = useTexts(smartSaleTexts)
  return (
    <Card gap="0 0 12px" pad={16} radius={10}>
      <p className={styles.noGrid}>
        <WarningIcon width={20} />
        <span>{gridFailed(page, grid?.reason ?? '')}</span>
      </p>
    </Card>
  )
}

/**
 * One table for one page, with a line per row of the grid and the fixed columns of `COLUMNS`. A
 * column that a row lacks still gets its empty cell, so the columns stay aligned. `data-written`
 * is left off entirely unless the cell has writing.
 */
function GridCard({ page, grid }: { page: number; grid: PageGrid }) {
  const t = useTexts(smartSaleTexts)
  // The headings come from two sets of texts. This screen's own set is spread last, so it wins
  // where both have the same key.
  const heads = { ...useTexts(olderTexts), ...t }
  const lines = gridLines(grid)
  return (
    <Card gap="0 0 12px" radius={10} testId="page-grid">
      <div className={styles.gridHead}>
        <h2>{t.page(page)}</h2>
        {t.rowsAndCells(lines.length, grid.cellCount)}
      </div>
      <div className={styles.scroll}>
        <table className={styles.grid}>
          <thead>
            <tr>
              <th style={{ width: 36 }}>#</th>
              {COLUMNS.map(({ key, width, head }) => (
                <th key={key} style={{ width }}>
                  {heads[head]}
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

/**
 * The picture of one cell, taken from base64 text. A missing cell, an empty crop and a picture the
 * browser can't decode all leave the cell blank instead of showing a broken image.
 */
function Crop({ cell }: { cell: GridCell | undefined }) {
  const [isBroken, setIsBroken] = useState(false)
  if (!cell?.crop || isBroken) return null
  return <img src={`data:image/jpeg;base64,${cell.crop}`} alt="" loading="lazy" onError={() => setIsBroken(true)} />
}
