/*
 * Wraps the coming-group notice in a page whose header names the group and whose back button
 * closes it.
 */
import { ChatFirstStore } from '#data/chat/ChatFirstStore.ts'
import { Page } from '#kit/layout/Page.tsx'
import { V2Header } from '#kit/layout/TopBar.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { useApp } from '#l10n/useApp.ts'
import ComingGroup from './ComingGroup.tsx'
import type { OpenedGroup } from './slots.ts'

export default function ComingGroupScreen({ group, close }: ScreenProps<OpenedGroup>) {
  // An empty title falls back to the group's own name too.
  const title = useApp().get(ChatFirstStore).titleOf(group) || group.name
  return (
    <Page top={<V2Header title={title} onBack={() => close()} />} look="v2">
      <ComingGroup />
    </Page>
  )
}
