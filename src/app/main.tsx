import '#kit/theme/theme.css'
import { start } from './start.tsx'

// Only so does a phone tell how large its letters are (`kit/theme/tokens.css`). A computer would stop enlarging the page.
if (matchMedia('(pointer: coarse)').matches) {
  document.head.append(Object.assign(document.createElement('meta'), { name: 'text-scale', content: 'scale' }))
}
void start()
