import type { App } from '#core/App.ts'
import type { StartStep } from './slots.ts'
import { mark } from './startMarks.ts'

const TRY_AGAIN_MS = 15_000

/**
 * One after the other, as long as they are wanted. The app starts without what fails; what the line alone has kept away
 * comes later.
 */
export async function runSteps(app: App, steps: readonly StartStep[], areWanted = () => true) {
  const missing: StartStep[] = []
  for (const step of steps) {
    if (!areWanted()) return
    try {
      await step.run(app)
    } catch (error) {
      console.error(error)
      if (isNotFetched(error)) missing.push(step)
    }
    mark(step.name)
  }
  if (missing.length > 0) app.platform.clock.after(TRY_AGAIN_MS, () => void runSteps(app, missing, areWanted))
}

/** Each browser has its own words for an `import()` that fails, and so has the build for the styles that belong to it. */
const isNotFetched = (error: unknown) => /import(ed|ing).* module|preload css/i.test(String(error))
