import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { testView } from '#kit/testView.tsx'
import { SizeRangeRow } from './SizeRangeRow.tsx'

test('figures that are both unknown at first take their places once they are there', async () => {
  const row = (...texts: string[]) => (
    <SizeRangeRow icon="" title="Quarter" metrics={texts.map((text) => ({ icon: '', text }))} testId="row" />
  )
  const { redraw } = testView(row('—', '—'))
  const shown = expect.element(page.getByTestId('row'))
  await shown.toHaveTextContent('Quarter——')
  redraw(row('214', '38K'))
  await shown.toHaveTextContent('Quarter21438K')
})
