import type { App } from '#core/App.ts'
import type { StartStep } from './slots.ts'
import { mark } from './startMarks.ts'

/** One after the other. The app starts without what fails. */
export async function runSteps(app: App, steps: readonly StartStep[]) {
  for (const { name, run } of steps) {
    try {
      await run(app)
    } catch (error) {
      console.error(error)
    }
    mark(name)
  }
}
