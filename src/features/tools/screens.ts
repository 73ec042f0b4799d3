import { defineScreen } from '#kit/stack/defineScreen.ts'

/** Everything that only the classic interface can do, in one list. */
export const toolsScreen = defineScreen(() => import(`./ToolsScreen.tsx`))

/** For whoever names the list. */
export { toolTexts } from './texts/index.ts'
