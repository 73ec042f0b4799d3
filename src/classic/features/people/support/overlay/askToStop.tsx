import type { SupportService } from '#classic/data/people/support/SupportService.ts'
import { StopIcon } from '#kit/icons.ts'
import { confirm } from '#kit/stack/confirm.tsx'

let isAsking = false

/** The agent can't close this question: whoever wants to stop him would never get to it. */
export const isAskingToStop = () => isAsking

/** The strip stands above its own question, too. */
export async function askToStop(support: SupportService) {
  if (isAsking) return
  isAsking = true
  const isSure = await confirm({
    as: 'sheet',
    title: 'Stop screen sharing?',
    text: 'The support agent will no longer see your screen and the session will end.',
    yes: 'Stop sharing & end',
    no: 'Keep sharing',
    danger: true,
    icon: <StopIcon width={24} height={24} aria-hidden="true" style={{ color: 'var(--error)' }} />,
    yesTestId: 'support-stop-yes',
    noTestId: 'support-stop-no',
  })
  isAsking = false
  if (isSure) support.endSession()
}
