import { Loaded } from './Door.ts'

/** Draws whatever is opened. The first page does without it: nothing can be opened before there is something to tap. */
export const layerView = new Loaded(() => import(`./LayerView.tsx`))
