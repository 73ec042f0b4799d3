import type { App } from '#core/App.ts'
import { ChatOutbox } from '#data/chat/chat/ChatOutbox.ts'
import { LogoutService } from '#data/people/account/LogoutService.ts'
import { confirm } from '#kit/stack/confirm.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { settingTexts } from './texts/index.ts'

export async function confirmSignOut(app: App): Promise<void> {
  const t = app.get(Bhasha).of(commonTexts)
  const setting = app.get(Bhasha).of(settingTexts)
  // On a phone that others use too, he would think that his photos are on their way.
  const hasUnsent = app.get(ChatOutbox).hasOwn()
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
