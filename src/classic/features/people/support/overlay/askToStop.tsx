import type { App } from '#core/App.ts'
import type { SupportService } from '#data/people/support/SupportService.ts'
import { StopIcon } from '#kit/icons.ts'
import { confirm } from '#kit/stack/confirm.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { supportTexts } from '../texts/index.ts'

let isAsking = false

/** The agent can't close this question: whoever wants to stop him would never get to it. */
export const isAskingToStop = () => isAsking

/** The strip stands above its own question, too. */
export async function askToStop(app: App, support: SupportService) {
  const t = app.get(Bhasha).of(supportTexts)
  if (isAsking) return
  isAsking = true
  const isSure = await confirm({
    as: 'sheet',
    title: t.askStopSharing,
    text: t.stopSharingExplained,
    yes: t.stopSharing,
    no: t.keepSharing,
    danger: true,
    icon: <StopIcon width={24} style={{ color: 'var(--error)' }} />,
    yesTestId: 'support-stop-yes',
    noTestId: 'support-stop-no',
  })
  isAsking = false
  if (isSure) support.endSession()
}
