import { loadLanguage } from './loadLanguage.ts'

// Tests read English texts without waiting for them, as the started app does.
await loadLanguage('en')
