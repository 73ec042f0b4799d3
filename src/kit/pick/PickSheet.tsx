import { observer } from 'mobx-react-lite'
import { type ReactNode, useEffect, useRef, useState } from 'react'
import { V2SearchField } from '#kit/controls/SearchField.tsx'
import { CheckCircleIcon, EditIcon } from '#kit/icons.ts'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { Row } from '#kit/layout/Row.tsx'
import { SheetHead } from '#kit/layout/SheetHead.tsx'
import { SkeletonList, SkeletonLoader } from '#kit/layout/Skeleton.tsx'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { PickRows, type PickSource } from './PickRows.ts'
import styles from './PickSheet.module.css'

export interface PickRow {
  readonly title: string
  readonly sub?: string | undefined
  readonly lead?: ReactNode
  readonly testId?: string
}

export interface PickSheetProps<T> extends PickSource<T> {
  readonly title: string
  readonly row: (item: T) => PickRow
  readonly keyOf: (item: T) => string
  readonly isSelected?: ((item: T) => boolean) | undefined
  /** A last row for an answer that isn't in the list. It stays when nothing is found. */
  readonly other?: string | undefined
  readonly searchHint?: string | undefined
  /** Said in place of the list when there is nothing to choose. */
  readonly empty?: string | undefined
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
  const { title, row, keyOf, isSelected, other, searchHint, empty, testIds = {}, onPick } = props
  const t = useTexts(commonTexts)
  const app = useApp()
  const [rows] = useState(() => new PickRows(app, props))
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
  return (
    <div ref={place} className={styles.picker} data-look="v2">
      <SheetHead title={title} onClose={() => onPick()}>
        {(props.filter || props.search) && (
          <V2SearchField hint={searchHint ?? t.search} value={rows.query} onChange={type} testId={testIds.search} />
        )}
      </SheetHead>
      <LoadView
        of={rows}
        skeleton={<SkeletonList row={<SkeletonLine />} />}
        empty={
          <p className={styles.note} data-testid={testIds.empty}>
            {(!rows.query && empty) || t.noMatches}
          </p>
        }
      >
        {(shown) => (
          <ul data-testid={testIds.list} aria-busy={rows.isLoading || undefined}>
            {shown.map((item) => (
              <li key={keyOf(item)}>
                <ItemRow {...row(item)} selected={isSelected?.(item) ?? false} onTap={() => onPick({ item })} />
              </li>
            ))}
          </ul>
        )}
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

function ItemRow({ title, sub, ...row }: PickRow & { selected: boolean; onTap: () => void }) {
  return (
    <Row
      {...row}
      title={<span className={styles.name}>{title}</span>}
      sub={sub && <span className={styles.sub}>{sub}</span>}
      trail={row.selected && <CheckCircleIcon className={styles.mark} />}
      minHeight={52}
    />
  )
}
