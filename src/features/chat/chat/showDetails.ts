import type { App } from '#core/App.ts'
import { ChatApi } from '#data/chat/chat/ChatApi.ts'
import { ChatFirstStore } from '#data/chat/chat/ChatFirstStore.ts'
import type { ChatGroupMember } from '#data/chat/chat/ChatGroupInfo.ts'
import { openDm } from '#data/chat/chat/groupCalls.ts'
import { chatTexts } from '#data/chat/chat/texts/index.ts'
import { groupDetailsScreen } from '#features/chat/groups/screens.ts'
import { open } from '#kit/stack/open.tsx'
import { snack } from '#kit/stack/snack.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import type { GroupState } from './GroupState.ts'
import { groupScreen } from './screens.ts'

/** Who belongs to the group and what it is for. What is changed there is seen here afterwards. */
export async function showDetails(app: App, state: GroupState): Promise<void> {
  const { group, title, people } = state
  const onMessage = (member: ChatGroupMember) => writeTo(app, state, member)
  const isChanged = await open(groupDetailsScreen, { group, title, onMessage })
  if (isChanged && state.isCurrent) await people.load()
}

async function writeTo(app: App, state: GroupState, { userId }: ChatGroupMember): Promise<void> {
  const store = app.get(ChatFirstStore)
  const { value: groupId } = await openDm(app.get(ChatApi), userId)
  if (groupId && state.isCurrent) await store.refresh({ force: true })
  if (!state.isCurrent) return
  const group = store.groups.groups.find(({ id, kind }) => id === groupId && kind === 'dm')
  if (group) await open(groupScreen, { group, hisaabWala: false })
  else snack(app.get(Bhasha).of(chatTexts).chatDidNotOpen, { tone: 'error' })
}
