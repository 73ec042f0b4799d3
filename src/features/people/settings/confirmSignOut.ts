import type { App } from '#core/App.ts'
import { ChatOutbox } from '#data/chat/chat/ChatOutbox.ts'
import { LogoutService } from '#data/people/account/LogoutService.ts'
import { confirm } from '#kit/stack/confirm.tsx'
import { holdTaps } from '#kit/stack/holdTaps.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { settingTexts } from './texts/index.ts'

const LONGEST_MS = 3000

export async function confirmSignOut(app: App): Promise<void> {
  const t = app.get(Bhasha).of(commonTexts)
  const setting = app.get(Bhasha).of(settingTexts)
  // On a phone that others use too, he would think that his photos are on their way.
  const hasUnsent = await hasMessagesLeft(app)
  const isSure = await confirm({
    as: 'sheet',
    title: setting.logOutOfPhone,
    text: hasUnsent ? `${setting.unsentStay} ${setting.logOutExplained}` : setting.logOutExplained,
    yes: setting.yesLogOut,
    no: t.cancel,
    yesTestId: 'v2-bahar-haan',
    noTestId: 'v2-bahar-nahi',
  })
  if (isSure) await app.get(LogoutService).logout()
}

/** Right after the app's start, what an earlier one has left is still being read. */
async function hasMessagesLeft(app: App): Promise<boolean> {
  const outbox = app.get(ChatOutbox)
  const release = holdTaps()
  const opened = outbox.open().catch(() => {})
  await Promise.race([opened, app.platform.clock.wait(LONGEST_MS)])
  release()
  return outbox.hasOwn()
}
