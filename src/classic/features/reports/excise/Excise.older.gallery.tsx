import { ShopDoors } from '#classic/kit/pick/ShopDoors.tsx'
import { open } from '#kit/stack/open.tsx'
import { exciseHomeScreen } from './screens.ts'

/** Licences, daily reports and bottle codes, on the real shops of whoever is signed in. */
export default function ExciseGallery() {
  return <ShopDoors doors={[['Excise', 'home', () => open(exciseHomeScreen)]]} testId="excise" />
}
