import fc, { type Arbitrary } from 'fast-check'
import type { Stocked } from '#backend/stock/demoGoods.ts'

interface RandomGoods {
  readonly name: string
  readonly size: string
  readonly category: string
  readonly mrp?: number
  readonly bottles: number
}

/** As shops have them: equal names, sizes that stand in the name alone, goods without a price, more sold than there was. */
export const randomGoods: Arbitrary<readonly RandomGoods[]> = fc.array(
  fc
    .record(
      {
        name: fc.constantFrom(
          'Old Fort',
          'Old Fort Gold',
          'Nandi 750ml',
          'Nandi 180ml',
          'Kite',
          'kite',
          'Old Fort Can',
        ),
        size: fc.constantFrom('750ml', '750 ML', '180ml', '180ml Can', 'Pint', ''),
        category: fc.constantFrom('Whisky', 'Beer', 'Mahua'),
        mrp: fc.constantFrom(620, 92.5),
        bottles: fc.integer({ min: -3, max: 40 }),
      },
      { requiredKeys: ['name', 'size', 'category', 'bottles'] },
    )
    .map((one) => (/\dml/.test(one.name) ? { ...one, size: '' } : one)),
  { maxLength: 5, size: 'max' },
)

/** For `Shelves.fill`. The first one's id ends in 1. */
export const onShelf = (goods: readonly RandomGoods[]): Stocked[] =>
  goods.map(({ bottles, mrp, ...about }, at) => ({
    product: { ...about, mrp, brand: about.name, id: `00000000-0000-4000-8000-${String(at + 1).padStart(12, '0')}` },
    bottles,
    least: 0,
  }))
