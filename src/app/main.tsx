import '#kit/theme/theme.css'
import { start } from './start.tsx'

if (!('union' in Set.prototype)) await import('#platform/olderBrowser.ts')
void start()
