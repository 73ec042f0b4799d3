import { beforeAll } from 'vitest'
import { textsIn } from './LanguageTexts.ts'
import { speakers } from './withTexts.ts'

// Tests read English texts without waiting for them, as the started app does: those of the code that they import.
speakers.add({ language: 'en' })
beforeAll(() => textsIn('en').load())
