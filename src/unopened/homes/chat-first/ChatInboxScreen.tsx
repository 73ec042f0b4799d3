/*
 * Shows the chats of the signed-in person, filtered by chips, with a card for the first steps
 * above them. Two stores feed the list, one with the groups and one with the state of the shops,
 * and they are refreshed together so that a row doesn't join new with old. Every way into a chat,
 * be it a row, the card, a new chat or an id given at opening, goes through `openGroup`, which
 * refreshes both when the person comes back.
 */
import { when } from 'mobx'
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { BvHeader } from '#classic/kit/layout/BvHeader.tsx'
import { ChatFirstStore } from '#data/chat/chat/ChatFirstStore.ts'
import type { ChatGroup } from '#data/chat/chat/ChatGroup.ts'
import { isAccountsGroup, shopGroupsOf } from '#data/chat/chat/groupsOfShops.ts'
import { AuthProvider } from '#data/people/account/AuthProvider.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { groupScreen } from '#features/chat/chat/screens.ts'
import { ChoiceChips } from '#kit/controls/ChoiceChips.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { Page } from '#kit/layout/Page.tsx'
import { ChatListSkeleton } from '#kit/layout/Skeleton.tsx'
import { Khali } from '#kit/layout/StateView.tsx'
import { open } from '#kit/stack/open.tsx'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { recordGroupScreen } from '#unopened/chat/chat/screens.ts'
import { newChatSheet } from '#unopened/chat/groups/screens.ts'
import { BvAvatar } from '#unopened/kit/names/BvAvatar.tsx'
import { ShopHaalStore } from '#unopened/papers/evidence/ShopHaalStore.ts'
import { ShuruatCard } from '#unopened/people/onboarding/screens.ts'
import styles from './ChatInbox.module.css'
import { InboxRow } from './InboxRow.tsx'
import { EMPTY, FILTERS, type InboxFilter, isShown } from './inboxRules.ts'
import { openAccount } from './openAccount.ts'
import { routeDoors } from './routeDoors.ts'
import type { InboxInput } from './screens.ts'
import { setupReads } from './setupReads.ts'

/** The chats of whoever is signed in, and how the days of their shops stand. */
export default observer(function ChatInboxScreen({ openGroupId }: InboxInput) {
  const app = useApp()
  const store = app.get(ChatFirstStore)
  const haals = app.get(ShopHaalStore)
  const { user, may } = app.get(AuthProvider)
  const { selectedShop, ensureLoaded } = app.get(ShopSelectionProvider)
  const [filter, show] = useState<InboxFilter>('all')
  // Goes up each time a chat is left. The card gets it as `refreshKey`, so the number itself has
  // no meaning, only that it changes.
  const [returns, countReturn] = useState(0)
  // Made by a function, so `setupReads` runs for the first drawing and the card keeps getting the
  // same object.
  const [reads] = useState(() => setupReads(app))
  useEffect(() => void ensureLoaded(), [ensureLoaded])

  const refresh = async () => {
    // Forced, because this follows a pull or a return from a chat. The first load below isn't.
    await Promise.all([store.refresh({ force: true }), haals.refresh({ force: true })])
  }
  const openGroup = async (group: ChatGroup) => {
    // All three must hold for the sales screen: a shop's group, with a shop id and the "sales"
    // profile. A shop's group with another profile opens as a record group, and so does one
    // without an id.
    const isSales = group.kind === 'shop' && group.shopId && group.operationalProfile === 'sales'
    await (isSales
      ? open(groupScreen, { group, hisaabWala: isAccountsGroup(group) })
      : open(recordGroupScreen, { group }))
    // Comes after the await, so it runs once the chat screen has been left, not when it opens.
    countReturn((count) => count + 1)
    await refresh()
  }
  // biome-ignore lint/correctness/useExhaustiveDependencies: it opens once, also when the group comes with a later load
  useEffect(() => {
    void store.refresh()
    void haals.refresh()
    // A function, so that each call looks into the list as it is then; a value read here would
    // miss a group that comes with the load.
    const wanted = () => store.visible.find(({ id }) => id === openGroupId)
    // `when` acts once: at once if the group is already there, otherwise as soon as it appears.
    // What it returns goes to React as the clean-up, so leaving the inbox first ends the wait and
    // no chat opens later.
    if (openGroupId)
      return when(
        () => wanted() !== undefined,
        () => void openGroup(wanted()!),
      )
  }, [])

  const startChat = async () => {
    // A sheet closed without a new chat gives no id. The search below then finds no group, and the
    // inbox stays.
    const id = await open(newChatSheet)
    // Has to come before the search: a group made a moment ago may not be in the store's list yet.
    await refresh()
    const group = store.visible.find((group) => group.id === id)
    if (group) await openGroup(group)
  }
  // Without this right the account sheet is opened with no `startChat`, which leaves out its row
  // for a new chat.
  const mayStart = may('startChats')
  const name = `${user?.firstName ?? ''} ${user?.lastName ?? ''}`.trim() || 'उपयोगकर्ता'
  const groups = store.visible
  // Stands in for the card while no shop is selected: the shop of the first shop group that has an
  // id. Without one the card gets an empty id.
  const firstShop = groups.find(({ kind, shopId }) => kind === 'shop' && shopId)?.shopId
  const openShopChat = (shopId: string) => {
    // The lookup takes a list of shops, so one is made up from the id. Its name is left empty
    // because only the group found is used here.
    const [found] = shopGroupsOf([{ id: shopId, name: '' }], groups)
    return found?.group && openGroup(found.group)
  }
  // `routeDoors` is asked by address, and an address without a door does nothing.
  return (
    <Page
      look="bv"
      testId="chat-inbox"
      onRefresh={refresh}
      top={
        <BvHeader
          title="चैट"
          trail={
            <Tap
              className={styles.account}
              testId="chat-khata"
              onTap={() => openAccount(app, mayStart ? startChat : undefined)}
            >
              <BvAvatar name={name} diameter={28} onDark />
              <span data-only-spoken>खाता</span>
            </Tap>
          }
        />
      }
    >
      <div className={styles.above}>
        <ChoiceChips look="bv" items={FILTERS} value={filter} onPick={show} />
        <ShuruatCard
          userRole={user?.role ?? ''}
          shopId={selectedShop?.id ?? firstShop ?? ''}
          refreshKey={returns}
          reads={reads}
          openPlace={async (address) => routeDoors[address]?.(app)}
          openShopChat={openShopChat}
        />
      </div>
      <Groups groups={groups} filter={filter} onRetry={refresh} onOpen={openGroup} />
    </Page>
  )
})

interface GroupsProps {
  groups: readonly ChatGroup[]
  filter: InboxFilter
  onRetry: () => unknown
  onOpen: (group: ChatGroup) => unknown
}

/**
 * An observer of its own, as it reads the stores itself: a change in what it alone reads needn't
 * redraw the header and the card.
 */
const Groups = observer(function Groups({ groups, filter, onRetry, onOpen }: GroupsProps) {
  const app = useApp()
  const { groups: list, titleOf, shopName } = app.get(ChatFirstStore)
  const { haalOf } = app.get(ShopHaalStore)
  const { couldNotLoad } = useTexts(commonTexts)
  // The placeholder and the failure below are for an empty list. Groups that are already there
  // stay on view while a refresh runs or after it has failed.
  if (groups.length === 0 && list.loading) return <ChatListSkeleton />
  if (groups.length === 0 && list.hasFailed) {
    return <Khali message={couldNotLoad} onRetry={onRetry} retryTestId="chat-dobara" />
  }
  // The filter and the row both get their state from `haalOf`, so a group is sorted by the same
  // state that it shows.
  const shown = groups.filter((group) => isShown(filter, group, haalOf(group)))
  // Two cases meet here: no group at all, which gets the words about the first one, and groups of
  // which none passes the filter, which get the filter's own words.
  if (shown.length === 0) {
    const none = 'Abhi koi group nahi hai.\nApni dukaan ka group banne par yahan dikhega.'
    return <Khali message={groups.length === 0 ? none : EMPTY[filter]} testId="chat-khali" />
  }
  // The avatar takes the shop's name and falls back to the group's own where no shop name is
  // found, while the title comes from `titleOf`.
  return (
    <div className={styles.list}>
      {shown.map((group) => (
        <InboxRow
          key={group.id}
          group={group}
          title={titleOf(group)}
          avatarName={shopName(group.shopId) ?? group.name}
          haal={haalOf(group)}
          onTap={() => onOpen(group)}
        />
      ))}
    </div>
  )
})
