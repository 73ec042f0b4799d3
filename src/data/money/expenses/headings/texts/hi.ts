/*
 * Hindi names of the built-in headings, keyed by heading id; while Hindi is shown, `hasName` also
 * refuses these for a firm's own heading.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  godam_charges: 'गोदाम का ख़र्च',
  transport: 'ढुलाई',
  license_fee: 'लाइसेंस फ़ीस',
  staff_salary: 'स्टाफ़ की तनख़्वाह',
  shop_rent: 'दुकान का किराया',
  utilities: 'पानी, फ़ोन वग़ैरह',
  breakage: 'टूट-फूट',
  cooler_rent: 'कूलर का किराया',
  loading_unloading: 'माल चढ़ाना-उतारना',
  muneem: 'मुनीम',
  electricity: 'बिजली',
  cleaning: 'सफ़ाई',
  police_local: 'लोकल/पुलिस',
  misc: 'दूसरे ख़र्च',
} satisfies SameAs<typeof en>
