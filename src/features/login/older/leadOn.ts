import { shopSetupScreen } from '#features/onboarding/screens.ts'
import { open } from '#kit/stack/open.tsx'
import {
  firebaseRegistrationScreen,
  type NextPlace,
  otpVerificationScreen,
  preRegistrationScreen,
  registrationFormScreen,
  salesmanLoginScreen,
} from './screens.ts'

/** Opens one page of the older sign-in after the other, until somebody is signed in or goes back. */
export async function leadOn(start: NextPlace): Promise<void> {
  for (let place: NextPlace | undefined = start; place; ) place = await visit(place)
}

async function visit(place: NextPlace): Promise<NextPlace | undefined> {
  switch (place.to) {
    case 'home':
      return undefined
    case 'login':
      return open(salesmanLoginScreen)
    case 'code':
      // Back to what he has typed about himself.
      return (await open(otpVerificationScreen, place)) ?? (place.owner && { ...place.owner, to: 'owner' })
    case 'owner':
      return open(preRegistrationScreen, place)
    case 'firm':
      return (await open(registrationFormScreen, place)) ?? { ...place, to: 'owner' }
    case 'firmWithShops':
      return open(firebaseRegistrationScreen, place)
    case 'shopSetup':
      await open(shopSetupScreen)
      return undefined
  }
}
