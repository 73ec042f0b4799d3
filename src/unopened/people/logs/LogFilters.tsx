/*
 * Lets one narrow the lines by search, level and tag, without keeping any filter itself. The
 * caller passes the present filter in, and each choice goes back through onChange as only the part
 * that changed, for the caller to merge. Level and tag are picked from sheets, and the quick chips
 * set the same tag as the tag sheet, so the last choice of a tag wins.
 */
import { LOG_LEVELS, type LogLevel } from '#core/logging/DebugLogService.ts'
import { Chip } from '#kit/controls/ChoiceChips.tsx'
import { SearchField } from '#kit/controls/SearchField.tsx'
import { CloseIcon } from '#kit/icons.ts'
import { choose } from '#kit/stack/choose.tsx'
import { useApp } from '#l10n/useApp.ts'
import type { LineFilter } from './LogReader.ts'
import { LEVELS } from './levelLook.ts'
import styles from './logs.module.css'

interface Props {
  filter: LineFilter
  /** Chips that choose a tag with one tap: what they say, and the tag. */
  quick: readonly (readonly [label: string, tag: string])[]
  /**
   * Called only when the tag sheet is opened, so the choices are as fresh as that moment. Both a
   * ready list and a promise will do, as the result is awaited.
   */
  tags: () => Promise<readonly string[]> | readonly string[]
  onChange: (part: Partial<LineFilter>) => void
}

/** Which lines are shown: by their words, their level and their tag. */
export function LogFilters({ filter, quick, tags, onChange }: Props) {
  const { haptics } = useApp().platform
  const { level, tag, search } = filter
  const pickLevel = async () => {
    // Here '' stands for all levels, because undefined already means that nothing was chosen.
    const chosen = await choose<LogLevel | ''>({
      as: 'sheet',
      title: 'Filter by Level',
      selected: level ?? '',
      options: [
        { value: '', label: 'All Levels', testId: 'level-all' },
        ...LOG_LEVELS.map((value) => ({
          value,
          label: value.toUpperCase(),
          icon: <i className={styles.dot} style={{ backgroundColor: LEVELS[value].tone }} />,
          testId: `level-${value}`,
        })),
      ],
    })
    // Choosing '' sends level as an explicit undefined. The key must be there: merged by
    // spreading, a missing key would leave the old level standing.
    if (chosen !== undefined) onChange({ level: chosen || undefined })
  }
  const pickTag = async () => {
    const chosen = await choose({
      as: 'sheet',
      title: 'Filter by Tag',
      selected: tag ?? '',
      options: [
        { value: '', label: 'All Tags' },
        ...(await tags()).map((value) => ({ value, label: value, testId: `tag-${value}` })),
      ],
    })
    if (chosen !== undefined) onChange({ tag: chosen || undefined })
  }
  return (
    <>
      <SearchField
        hint="Search logs..."
        value={search}
        testId="logs-search"
        onChange={(search) => onChange({ search })}
      />
      <div className={styles.chips}>
        <Chip
          label={level?.toUpperCase() ?? 'All Levels'}
          mark={level && <CloseIcon width={16} />}
          selected={level !== undefined}
          testId="logs-level"
          onTap={pickLevel}
        />
        <Chip label={tag ?? 'All Tags'} selected={tag !== undefined} testId="logs-tag" onTap={pickTag} />
        {quick.map(([label, value]) => (
          <Chip
            key={value}
            label={label}
            selected={tag === value}
            testId={`quick-${value}`}
            onTap={() => {
              haptics.light()
              // A second tap on the chosen chip takes the tag away. With "API" set, tapping API
              // sends undefined, while tapping Auth sends "Auth" in its place.
              onChange({ tag: tag === value ? undefined : value })
            }}
          />
        ))}
      </div>
    </>
  )
}
