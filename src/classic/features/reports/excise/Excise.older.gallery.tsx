import { ShopDoors } from '#classic/kit/pick/ShopDoors.tsx'
import { open } from '#kit/stack/open.tsx'
import { addLicenseScreen, exciseHomeScreen } from './screens.ts'

/** Licences, daily reports and bottle codes, on the real shops of whoever is signed in. */
export default function ExciseGallery() {
  const doors = [
    ['Excise', 'home', () => open(exciseHomeScreen)],
    ['Add New License', 'add-license', () => open(addLicenseScreen)],
  ] as const
  return <ShopDoors doors={doors} testId="excise" />
}
