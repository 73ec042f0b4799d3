/*
 * Telugu names for the ids of the built-in headings.
 */
import type { SameAs } from '#l10n/texts.ts'
import type en from './en.ts'

export default {
  godam_charges: 'గోదాము ఖర్చు',
  transport: 'రవాణా',
  license_fee: 'లైసెన్స్ ఫీజు',
  staff_salary: 'సిబ్బంది జీతాలు',
  shop_rent: 'దుకాణం అద్దె',
  utilities: 'నీళ్లు, ఫోన్ మొదలైనవి',
  breakage: 'పగిలినవి/కారినవి',
  cooler_rent: 'కూలర్ అద్దె',
  loading_unloading: 'లోడింగ్/అన్\u200cలోడింగ్',
  muneem: 'అకౌంటెంట్',
  electricity: 'కరెంటు',
  cleaning: 'శుభ్రం చేయడం',
  police_local: 'లోకల్/పోలీస్',
  misc: 'ఇతర ఖర్చులు',
} satisfies SameAs<typeof en>
