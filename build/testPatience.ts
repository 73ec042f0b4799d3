import { vi } from 'vitest'

// One second is nothing on a machine that runs all tests side by side. What never comes still fails.
const { waitFor } = vi
vi.waitFor = (expectation, options = { timeout: 30_000 }) => waitFor(expectation, options)
