import type { Telemetry } from './Telemetry.ts'

const nothing = async () => {}

/** For builds that belong to nobody who could read it. */
export const silentTelemetry: Telemetry = {
  event: nothing,
  screen: nothing,
  user: nothing,
  property: nothing,
  crash: nothing,
  timeCalls: nothing,
}
