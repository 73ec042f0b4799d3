/** Which of the app's looks a piece takes: `data-look` on its element. Without one it looks like what stands around it. */
export type LookName = 'theme' | 'v2' | 'bv' | 'older' | 'dark'
