/** Draws whatever is opened. The first page does without it: nothing can be opened before there is something to tap. */
export const layerView = {
  file: undefined as typeof import('./LayerView.tsx') | undefined,
  async load() {
    layerView.file = await import(`./LayerView.tsx`)
  },
}
