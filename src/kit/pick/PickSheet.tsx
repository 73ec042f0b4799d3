import { observer } from 'mobx-react-lite'
import { type ReactElement, type ReactNode, useEffect, useRef, useState } from 'react'
import { Button } from '#kit/controls/Button.tsx'
import { V2SearchField } from '#kit/controls/SearchField.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { CheckCircleIcon, EditIcon } from '#kit/icons.ts'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { SkeletonList, SkeletonLoader } from '#kit/layout/Skeleton.tsx'
import type { LookName } from '#kit/theme/LookName.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { PickRows, type PickSource } from './PickRows.ts'
import styles from './PickSheet.module.css'

interface PickRow {
  readonly title: string | ReactElement
  readonly sub?: ReactNode
  readonly lead?: ReactNode
  /** At its end. */
  readonly trail?: ReactNode
  /** It only shows, and can't be chosen. */
  readonly isLocked?: boolean
  readonly testId?: string
}

/** What a picker shows: `PickRows`, unless somebody else holds the list already. */
type ShownRows<T> = Pick<PickRows<T>, 'query' | 'value' | 'isLoading' | 'hasFailed' | 'failure' | 'type' | 'load'> & {
  start: () => void
  stop: () => void
}

export interface PickSheetProps<T> extends PickSource<T> {
  readonly title: string
  readonly held?: ShownRows<T>
  /** How many there are stands beside the title. */
  readonly isCounted?: boolean
  /** The sheet was opened to search. */
  readonly autoFocus?: boolean
  readonly look?: LookName
  readonly row: (item: T) => PickRow
  readonly keyOf: (item: T) => string
  readonly isSelected?: ((item: T) => boolean) | undefined
  /** A last row for an answer that isn't in the list. It stays when nothing is found. */
  readonly other?: string | undefined
  readonly searchHint?: string | undefined
  /** Said in place of the list when there is nothing to choose. */
  readonly empty?: string | undefined
  /** What can be done about it, also when the search finds nothing. */
  readonly emptyAction?: { readonly label: string; readonly testId?: string; readonly onTap: () => unknown }
  /** Said when the search finds nothing. */
  readonly noMatches?: ((query: string) => string) | undefined
  /** Said when the rows couldn't be loaded, above the server's own words. */
  readonly failed?: string | undefined
  readonly retry?: string | undefined
  /** For thousands of rows: draws those that are seen. */
  readonly list?: ((rows: readonly T[], draw: (item: T) => ReactElement) => ReactNode) | undefined
  readonly testIds?: {
    readonly search?: string
    readonly list?: string
    readonly empty?: string
    readonly other?: string
  }
}

/** `other`: the last row was tapped. */
export type Picked<T> = { readonly item: T; readonly other?: never } | { readonly other: true; readonly item?: never }

interface Props<T> extends PickSheetProps<T> {
  onPick: (picked?: Picked<T>) => void
}

function PickSheetView<T>(props: Props<T>) {
  const {
    title,
    row,
    keyOf,
    isSelected,
    other,
    searchHint,
    empty,
    emptyAction,
    noMatches,
    testIds = {},
    onPick,
  } = props
  const t = useTexts(commonTexts)
  const app = useApp()
  const [rows] = useState<ShownRows<T>>(() => props.held ?? new PickRows(app, props))
  useEffect(() => {
    rows.start()
    return rows.stop
  }, [rows])
  const place = useRef<HTMLDivElement>(null)
  const type = (query: string) => {
    // With fewer rows the sheet would shrink, and take the field away from under the thumb.
    if (place.current) place.current.style.minHeight = `${place.current.offsetHeight}px`
    rows.type(query)
  }
  const draw = (item: T) => {
    const { isLocked, ...shown } = row(item)
    return (
      <ItemRow
        {...shown}
        selected={isSelected?.(item) ?? false}
        onTap={isLocked ? undefined : () => onPick({ item })}
      />
    )
  }
  return (
    <div ref={place} className={styles.picker} data-look={props.look ?? 'v2'}>
      <SheetHead
        title={title}
        beside={props.isCounted && rows.value && <Tag label={String(rows.value.length)} />}
        onClose={() => onPick()}
      >
        {(props.held || props.filter || props.search) && (
          <V2SearchField
            hint={searchHint ?? t.search}
            value={rows.query}
            onChange={type}
            autoFocus={props.autoFocus ?? false}
            testId={testIds.search}
          />
        )}
      </SheetHead>
      <LoadView
        of={rows}
        failed={props.failed}
        saysWhy={Boolean(props.failed)}
        retry={props.retry}
        skeleton={<SkeletonList row={<SkeletonLine />} />}
        empty={
          <div className={styles.nothing}>
            <p className={styles.note} data-testid={testIds.empty}>
              {(!rows.query && empty) || (noMatches?.(rows.query.trim()) ?? t.noMatches)}
            </p>
            {emptyAction && <Button kind="text" {...emptyAction} />}
          </div>
        }
      >
        {(shown) =>
          props.list?.(shown, draw) ?? (
            <ul data-testid={testIds.list} aria-busy={rows.isLoading || undefined}>
              {shown.map((item) => (
                <li key={keyOf(item)}>{draw(item)}</li>
              ))}
            </ul>
          )
        }
      </LoadView>
      {other && (
        <div className={styles.other}>
          <Row
            lead={<EditIcon className={styles.mark} />}
            title={<b>{other}</b>}
            minHeight={52}
            testId={testIds.other}
            onTap={() => onPick({ other: true })}
          />
        </div>
      )}
    </div>
  )
}

// `observer` forgets what T is.
export const PickSheet = observer(PickSheetView) as typeof PickSheetView

const SkeletonLine = () => (
  <div className={styles.coming}>
    <SkeletonLoader width="60%" height={18} />
  </div>
)

function ItemRow({
  title,
  sub,
  trail,
  ...row
}: Omit<PickRow, 'isLocked'> & { selected: boolean; onTap: (() => void) | undefined }) {
  return (
    <Row
      {...row}
      title={typeof title === 'string' ? <span className={styles.name}>{title}</span> : title}
      sub={typeof sub === 'string' ? <span data-lines="1">{sub}</span> : sub}
      trail={trail ?? (row.selected && <CheckCircleIcon className={styles.mark} />)}
      minHeight={52}
    />
  )
}
