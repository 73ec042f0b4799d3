import type { ScreenProps } from '#kit/stack/Door.ts'
import { GroupView } from './GroupView.tsx'
import type { OpenedGroup } from './screens.ts'

/** A group as a page of its own. */
export default function V2DailyScreen({ close, ...opened }: ScreenProps<OpenedGroup>) {
  return <GroupView opened={opened} onBack={close} />
}
