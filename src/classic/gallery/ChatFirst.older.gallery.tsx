/*
 * Draws a page of buttons that open the chat-first screens, the inspector pack and the inspector
 * page, plus one that shows approval cards in place. The two doors that need a shop go through
 * withShop, which loads the shops and passes on the selected one. The cards come from
 * ShopHaalStore and are drawn only after approve has switched them on and refreshed the data.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { demoId } from '#backend/demo.ts'
import { exportScreen } from '#classic/features/papers/evidence/screens.ts'
import { ChatGroupsController } from '#data/chat/chat/ChatGroupsController.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { open } from '#kit/stack/open.tsx'
import { snack } from '#kit/stack/snack.ts'
import { useApp } from '#l10n/useApp.ts'
import { chatFirstHomeScreen, chatInboxScreen } from '#unopened/homes/chat-first/screens.ts'
import { EvidenceSwitch, ShopHaalStore } from '#unopened/papers/evidence/ShopHaalStore.ts'
import { ApprovalEntry, inspectorPageScreen } from '#unopened/papers/evidence/screens.ts'

/** The chat-first home and what stands around it, on the real shops of whoever is signed in. */
export default observer(function ChatFirstGallery() {
  const app = useApp()
  const [hasCards, showCards] = useState(false)
  const shops = app.get(ShopSelectionProvider)
  // Waits for the shops before reading the selected one, so an early tap doesn't miss it. Without
  // one the work isn't called, and a message asks to sign in.
  const withShop = async (work: (shopId: string, shopName: string) => unknown) => {
    await shops.ensureLoaded()
    const shop = shops.selectedShop
    return shop ? work(shop.id, shop.name) : snack('Sign in to the app first')
  }
  // Days are approved from the chat only while this is on, and in the app it isn't.
  const approve = async () => {
    // The switch goes on before both refreshes, so that they already run with it, and the cards
    // show only when both are done. If one fails, they stay hidden.
    app.get(EvidenceSwitch).isOn = true
    await app.get(ChatGroupsController).refresh()
    await app.get(ShopHaalStore).refresh({ force: true })
    showCards(true)
  }
  const evidenceId = demoId('sealed paper')
  // Each entry has a label, an id that serves as React key and as end of the test id, and what a
  // tap does.
  const doors = [
    ['Home', 'home', () => open(chatFirstHomeScreen)],
    ['Chats', 'chats', () => open(chatInboxScreen)],
    ['Inspector pack', 'export', () => withShop((shopId, shopName) => open(exportScreen, { shopId, shopName }))],
    [
      'Inspector page',
      'inspector',
      () => withShop((_, shopName) => open(inspectorPageScreen, { shopName, evidenceId, fileName: 'parcha-1.jpg' })),
    ],
    ['Approvals', 'approvals', approve],
  ] as const
  const shopId = shops.selectedShop?.id ?? ''
  return (
    <main data-look="older" style={{ display: 'grid', gap: 12, padding: 16 }}>
      {doors.map(([label, id, onTap]) => (
        <CustomButton key={id} label={label} testId={`chat-first-${id}`} onTap={onTap} />
      ))}
      {hasCards &&
        app
          .get(ShopHaalStore)
          .haalOf({ shopId })
          .cards.map((card) => <ApprovalEntry key={card.recordId} shopId={shopId} card={card} />)}
    </main>
  )
})
