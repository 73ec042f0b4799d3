import { open } from '#kit/stack/open.tsx'
import { ShopDoors } from '#unopened/kit/pick/ShopDoors.tsx'
import { addLicenseScreen } from '#unopened/reports/excise/screens.ts'
import { exciseHomeScreen } from './screens.ts'

/** Licences, daily reports and bottle codes, on the real shops of whoever is signed in. */
export default function ExciseGallery() {
  const doors = [
    ['Excise', 'home', () => open(exciseHomeScreen)],
    ['Add New License', 'add-license', () => open(addLicenseScreen)],
  ] as const
  return <ShopDoors doors={doors} testId="excise" />
}
