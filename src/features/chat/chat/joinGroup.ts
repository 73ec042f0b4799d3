import type { App } from '#core/App.ts'
import type { GroupPart, JoinGroup, OpenGroup } from './OpenGroup.ts'

const subjects = Object.entries(
  import.meta.glob<JoinGroup>('/src/features/**/*.group.tsx', { eager: true, import: 'default' }),
)

export interface NamedPart extends GroupPart {
  readonly name: string
}

/** What all subjects put into this group. */
export const joinGroup = (group: OpenGroup, app: App): readonly NamedPart[] =>
  subjects.map(([name, join]) => ({ name, ...join(group, app) }))
