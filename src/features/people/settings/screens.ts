import type { App } from '#core/App.ts'
import { defineScreen } from '#kit/stack/defineScreen.ts'

/** What somebody chose in the settings: run it to get there. It resolves when he is back. */
export type ChosenSetting = () => Promise<unknown>

/** His profile, language, the log and the way out, and the places that his role may open. */
export const settingsSheet = defineScreen<object, ChosenSetting>(() => import(`./V2SettingSheet.tsx`), { as: 'sheet' })

export const languageSheet = defineScreen<object>(() => import(`./V2BhashaSheet.tsx`), { as: 'sheet' })

/** Asks first, and says what stays on the phone. */
export const askToSignOut = async (app: App): Promise<void> => (await import(`./confirmSignOut.ts`)).confirmSignOut(app)
