import { beforeAll } from 'vitest'
import { textsIn } from './LanguageTexts.ts'

// Tests read English texts without waiting for them, as the started app does: those of the code that they import.
beforeAll(() => textsIn('en').load())
