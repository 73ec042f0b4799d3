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
    case 'shopSetup':
      return undefined
    case 'login':
      return open(salesmanLoginScreen)
    case 'code':
      return open(otpVerificationScreen, place)
    case 'owner':
      return open(preRegistrationScreen, place)
    case 'firm':
      return open(registrationFormScreen, place)
    case 'firmWithShops':
      return open(firebaseRegistrationScreen, place)
  }
}
