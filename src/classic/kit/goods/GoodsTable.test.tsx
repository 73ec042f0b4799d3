/*
 * Renders one bill line with a very long name in a box 300 pixels wide and measures the result in
 * a real browser. The name has to wrap so that the table keeps to the box.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { BvBrandName } from '#classic/kit/names/BvBrandName.tsx'
import { testView } from '#kit/testView.tsx'
import { GoodsTable } from './GoodsTable.tsx'

test('the longest name leaves a bill’s lines within a narrow page, and breaks no figure', async () => {
  const name = 'Sri Venkateshwara Thunderkite Extra Strong Premium Reserve'
  testView(
    <div style={{ width: 300 }}>
      <GoodsTable
        lines={[{ name: <BvBrandName name={name} />, size: '650 ML', quantity: 1680, totalAmount: 124192 }]}
      />
    </div>,
  )
  // Waits for the table to be there, as the measurements below are taken once and don't retry.
  await expect.element(page.getByRole('table')).toBeVisible()
  expect(page.getByRole('table').element().getBoundingClientRect().width).toBe(300)
  // A range over the text has one rectangle for each line it covers, so 1 means that the figure
  // isn't broken.
  const linesOfEach = ['650 ML', 'x1680'].map((text) => {
    const range = document.createRange()
    range.selectNodeContents(page.getByText(text).element())
    return range.getClientRects().length
  })
  expect(linesOfEach).toEqual([1, 1])
})
