import { defineScreen } from '#kit/stack/defineScreen.ts'

/** A web page that the server has declared; `path` is its address in the app: "/help/rates". */
export const appWebScreen = defineScreen<{ path: string }>(() => import(`./V2WebScreen.tsx`))
