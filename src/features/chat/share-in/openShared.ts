import type { App } from '#core/App.ts'
import { ChatFirstStore } from '#data/chat/chat/ChatFirstStore.ts'
import type { ChatGroup } from '#data/chat/chat/ChatGroup.ts'
import { isAccountsGroup } from '#data/chat/chat/groupsOfShops.ts'
import { chatTexts } from '#data/chat/chat/texts/index.ts'
import { ShareInService, type TakenShare } from '#data/chat/share-in/ShareInService.ts'
import { groupScreen } from '#features/chat/chat/screens.ts'
import { open } from '#kit/stack/open.tsx'
import { snack } from '#kit/stack/snack.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { notComingLines } from './notComingLines.ts'
import { shareToScreen } from './screens.ts'
import { shareInTexts } from './texts/index.ts'

const LONG_MS = 8000

/** Asks to which group it shall go, when another app has shared something. Ends when the user is back. */
export async function openShared(app: App): Promise<void> {
  const service = app.get(ShareInService)
  const isSameSession = app.session.sameAsNow()
  // While one is looked at, the next may have come.
  for (let share = await service.take(); share; share = await service.take()) {
    try {
      if (!isSameSession() || !(await offer(app, share))) return
    } finally {
      share.release()
    }
  }
}

/** false: something else has taken its place on the screen, and it still waits. */
async function offer(app: App, share: TakenShare): Promise<boolean> {
  const { payload } = share
  if (!payload.hasContent) {
    await share.drop()
    tellNothingCame(app, share)
    return true
  }
  const chosen = await open(shareToScreen, { payload })
  if (!chosen) return false
  if (chosen === 'given up') await share.drop()
  else if (await share.isWaiting()) await openGroup(app, share, chosen)
  return true
}

async function openGroup(app: App, { payload, settle }: TakenShare, group: ChatGroup): Promise<void> {
  const { acceptedFiles, text } = payload
  const isSameSession = app.session.sameAsNow()
  const shared = { paths: acceptedFiles.map(({ path }) => path), text, onTaken: settle }
  await open(groupScreen, { group, hisaabWala: isAccountsGroup(group), shared })
  if (!isSameSession()) return
  // On a phone without any room the group can't promise to keep it, but its user has had it before him.
  await settle()
  await app.get(ChatFirstStore).refresh({ force: true })
}

/** The other app has said "shared", and no list will open. */
function tellNothingCame(app: App, { payload }: TakenShare) {
  const bhasha = app.get(Bhasha)
  const chat = bhasha.of(chatTexts)
  const lines = notComingLines(payload, chat, bhasha.of(shareInTexts))
  if (lines.length > 0) snack(`${chat.theseWillNotGo} ${lines.join('; ')}`, { tone: 'warning', ms: LONG_MS })
}
