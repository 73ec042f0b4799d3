/*
 * Names the built-in headings in Hindi written with Latin letters; `headingName` looks them up by
 * id, while the stored `name` remains the English one.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  godam_charges: 'Godam ka kharch',
  transport: 'Dhulaai',
  license_fee: 'Licence fees',
  staff_salary: 'Staff ki tankhwaah',
  shop_rent: 'Dukaan ka kiraaya',
  utilities: 'Paani, phone vagairah',
  breakage: 'Toot-phoot',
  cooler_rent: 'Cooler ka kiraaya',
  loading_unloading: 'Maal chadhaana-utaarna',
  muneem: 'Muneem',
  electricity: 'Bijli',
  cleaning: 'Safai',
  police_local: 'Local/police',
  misc: 'Doosre kharch',
} satisfies SameAs<typeof en>
