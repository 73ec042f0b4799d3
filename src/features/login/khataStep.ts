import { Loaded } from '#kit/stack/Door.ts'
import type { V2LoginState } from './V2LoginState.ts'

/** Few people open an account, so its page comes when somebody does. */
export const khataStep = new Loaded<{ login: V2LoginState }>(() => import(`./KhataStep.tsx`))
