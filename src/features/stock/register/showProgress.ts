import type { App } from '#core/App.ts'
import { RunOnceMore } from '#core/async/RunOnceMore.ts'
import type { OpenGroup } from '#features/chat/chat/screens.ts'

/** The group asks for the register until the desk has it: some seconds after the photos have gone. */
export async function showProgress(group: Pick<OpenGroup, 'isCurrent' | 'refresh'>, app: App): Promise<void> {
  const { RegisterDaud } = await import('#data/stock/register/RegisterDaud.ts')
  const refresh = new RunOnceMore(() => group.refresh(), 1000, app.platform.clock)
  const show = () => {
    if (group.isCurrent) refresh.ask().catch(() => {})
    else end()
  }
  const end = app.get(RegisterDaud).onChange(show)
  // The desk may have got it while he still read that the pages were sent.
  show()
}
