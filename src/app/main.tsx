import '#kit/theme/theme.css'
import { start } from './start.tsx'

void start()
