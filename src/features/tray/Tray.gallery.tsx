/*
 * A page for trying out the photo tray with real data of the signed-in user. On start it picks the
 * first group with the sales profile and reads which photos were left in its tray. The buttons
 * then open the tray empty, with those photos, or as a reply, and whatever pages it returns are
 * sent to the group.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { AppConfigService } from '#core/config/AppConfigService.ts'
import { ChatApi } from '#data/chat/ChatApi.ts'
import type { ChatGroup } from '#data/chat/ChatGroup.ts'
import { ChatOutbox } from '#data/chat/ChatOutbox.ts'
import { listGroups } from '#data/chat/groupCalls.ts'
import { KeptTrays } from '#data/precheck/KeptTrays.ts'
import { sendTrayPages } from '#data/precheck/sendTrayPages.ts'
import { Button } from '#kit/controls/Button.tsx'
import { open } from '#kit/stack/open.tsx'
import { useApp } from '#l10n/useApp.ts'
import { tray } from './screens.ts'

/** Open it as `gallery.html?phone#Tray` after signing in to the app. It stands for the group's screen. */
export default observer(function TrayPage() {
  const app = useApp()
  const [group, setGroup] = useState<ChatGroup>()
  // Undefined means not read yet, while an empty list means that nothing was left; the page waits
  // for the first to pass.
  const [left, setLeft] = useState<readonly string[]>()
  const outbox = app.get(ChatOutbox)
  // Opens the tray and waits until it closes. When it gives back no pages, nothing is sent. A
  // reply differs only in turning normalPhotoMode off.
  const show = async (shown: ChatGroup, initialPaths: readonly string[], isReply = false) => {
    const pages = await open(tray, {
      groupId: shown.id,
      shopId: shown.shopId ?? '',
      shopLabel: shown.name,
      initialPaths,
      normalPhotoMode: !isReply,
    })
    if (pages) await sendTrayPages(app, { groupId: shown.id, pages })
  }
  useEffect(() => {
    const begin = async () => {
      app.get(AppConfigService).follow()
      // Without a value the list counts as empty, so no group is chosen and the page keeps its
      // sign-in line.
      const { value = [] } = await listGroups(app.get(ChatApi))
      const sales = value.find(({ operationalProfile }) => operationalProfile === 'sales')
      if (!sales) return
      setGroup(sales)
      // Read once at the start, so neither the count nor the second button follows what later
      // visits to the tray leave behind.
      setLeft(await app.get(KeptTrays).left(sales.id))
    }
    void begin()
  }, [app])
  // Also shows for a moment while the group and its photos are being read.
  if (!group || !left) return <p>Sign in to the app first.</p>
  return (
    <main>
      <h1>{group.name}</h1>
      <p data-testid="tray-waiting">{outbox.waiting(group.id).length} on their way</p>
      <p data-testid="tray-left">{left.length} left from before</p>
      <Button label="Open" testId="tray-open" onTap={() => show(group, [])} />
      <Button label="Open what was left" testId="tray-open-left" onTap={() => show(group, left)} />
      <Button label="Open as a reply" testId="tray-open-reply" onTap={() => show(group, [], true)} />
    </main>
  )
})
