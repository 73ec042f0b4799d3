import { Loaded } from '#kit/stack/Door.ts'
import type { Kadam, V2LoginState } from './V2LoginState.ts'

const step = (fetch: ConstructorParameters<typeof Loaded<{ login: V2LoginState }>>[0]) => new Loaded(fetch)

/** They come while the language is chosen; the last one, which few people see, when it is needed. */
export const laterSteps: Readonly<Record<Exclude<Kadam, 'bhasha'>, Loaded<{ login: V2LoginState }>>> = {
  phone: step(() => import(`./PhoneStep.tsx`)),
  otp: step(() => import(`./OtpStep.tsx`)),
  khata: step(() => import(`./KhataStep.tsx`)),
}
