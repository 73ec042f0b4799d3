/*
 * A text field for a brand's name with a list of catalogue suggestions under it. Typing goes two
 * ways: to `names`, which searches, and through `onTyped` to the owner, who holds the value.
 * Picking a row hands the whole brand to `onPicked` and closes the list. The list is open while
 * the focus is in the field or the list, so most of the care here goes into where the focus moves.
 */
import { observer } from 'mobx-react-lite'
import { type FocusEvent, type RefObject, useEffect, useMemo, useRef, useState } from 'react'
import { formatWholeRupees } from '#core/money/rupees.ts'
import { type MasterBrand, masterNameOf } from '#data/stock/brands/searchMasterBrands.ts'
import { bottleKey } from '#data/stock/stock/bottleKey.ts'
import { sizeLabel, withoutSize } from '#data/stock/stock/bottleSize.ts'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { Ring } from '#kit/controls/Ring.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { AddIcon, CheckCircleIcon, EditIcon, GlassIcon, SearchIcon, SparkleIcon } from '#kit/icons.ts'
import { LoadFailed } from '#kit/layout/LoadView.tsx'
import type { PickRows } from '#kit/pick/PickRows.ts'
import shared from '#kit/theme/shared.module.css'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { DisplayNameText } from '../names/DisplayNameText.tsx'
import { type MasterName, masterNames } from './masterNames.ts'
import styles from './NameMasterPicker.module.css'
import { pickTexts } from './texts/index.ts'
import { useListPlace } from './useListPlace.ts'

interface Props {
  value: string
  label: string
  size?: string | undefined
  categoryId?: string | undefined
  categoryName?: string | undefined
  /** By `bottleKey`: what the sheet has already. */
  excluded?: ReadonlySet<string | undefined>
  /** The name comes from the catalogue. */
  isLinked: boolean
  testId?: string
  /** Only for what is typed: the row loses its link to the catalogue then. */
  onTyped: (text: string) => void
  /** Its `masterNameOf` belongs into the field. */
  onPicked: (brand: MasterBrand) => void
}

/** A brand's name, typed or taken from the catalogue of all brands, which opens under it. */
export const NameMasterPicker = observer(function NameMasterPicker({ size, categoryId, ...props }: Props) {
  const { value, label, excluded, isLinked, testId, onTyped, onPicked } = props
  const app = useApp()
  // Size and category are part of the search, so a change of either takes other `names`, and the
  // effect below stops the former ones.
  const names = useMemo(() => masterNames(app, { size, categoryId }), [app, size, categoryId])
  // `stop` is handed over bare and React calls it without an object, so it has to be bound to its
  // own. The same holds for `names.load` as `onRetry` in the list.
  useEffect(() => names.stop, [names])
  const [isOpen, setOpen] = useState(false)
  const place = useRef<HTMLDivElement>(null)
  const field = useRef<HTMLInputElement & HTMLTextAreaElement>(null)
  const left = ({ relatedTarget }: FocusEvent) => {
    // React's `onBlur` bubbles, so this also hears moves within the picker. Those have a
    // `relatedTarget` inside `place` and keep the list open; when the focus goes nowhere it is
    // null, `contains` gives false, and the list closes.
    if (!place.current?.contains(relatedTarget)) setOpen(false)
  }
  const type = (text: string) => {
    // Opens it again for someone who goes on typing after the list has closed.
    setOpen(true)
    names.type(text)
    onTyped(text)
  }
  const pick = (brand: MasterBrand) => {
    // Told before the owner changes the value, so that the picked name isn't searched for as if it
    // had been typed.
    names.take(masterNameOf(brand))
    onPicked(brand)
    setOpen(false)
    // The press on a row left the focus in the field. Without this a further tap on the field
    // would bring no focus event, and so no list.
    field.current?.blur()
  }
  const Icon = isLinked ? CheckCircleIcon : SearchIcon
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: it only hears that the focus has left
    <div ref={place} onBlur={left}>
      <CustomTextField
        ref={field}
        label={label}
        isLabelHidden
        icon={<Icon className={styles.mark} data-linked={isLinked || undefined} />}
        value={value}
        testId={testId}
        onChange={type}
        onFocus={() => {
          // The value may have been set from outside since the last search, so the current one is
          // looked up.
          setOpen(true)
          names.look(value)
        }}
      />
      {isOpen && (
        <List
          names={names}
          shown={(names.value ?? []).filter((brand) => !isExcluded(brand, excluded))}
          about={[props.categoryName?.trim(), size?.trim()]}
          beside={place}
          testId={testId && `${testId}-list`}
          onPick={pick}
        />
      )}
    </div>
  )
})

/** One whose size nobody knows may be any of its name. */
const isExcluded = (brand: MasterBrand, keys: ReadonlySet<string | undefined> = new Set()) => {
  // A brand is hidden if the sheet holds its name in its own size, or its bare name with no size.
  // So a row "Gold Rum" without a size hides that rum in every size, while one of 750 ml hides
  // only that bottle.
  const name = masterNameOf(brand)
  return [bottleKey({ name, size: brand.size }), bottleKey({ name: withoutSize(name), size: '' })].some((key) =>
    keys.has(key),
  )
}

interface ListProps {
  names: PickRows<MasterName>
  shown: readonly MasterName[]
  /**
   * Only for the heading. The search got its size and category when `names` was made.
   */
  about: readonly [category: string | undefined, size: string | undefined]
  beside: RefObject<HTMLElement | null>
  testId: string | undefined
  onPick: (brand: MasterBrand) => void
}

const List = observer(function List({ names, shown, about: [category, size], beside, testId, onPick }: ListProps) {
  const list = useListPlace(beside)
  const t = useTexts(pickTexts)
  const { isLoading, hasFailed } = names
  // Fits the text as it is now, while the rows may still belong to the one before. It words the
  // loading note, and the heading only when there are no rows.
  const asksPopular = !names.query.trim()
  // Until others have come, those of an older text stay.
  const { isPopular } = shown[0] ?? { isPopular: asksPopular }
  // Popular rows give "popular in" the category, or popular brands when there is none. Matches
  // give the category's name, or the catalogue's. An empty category counts as none.
  const title = isPopular ? (category ? t.popularIn(category) : t.popularBrands) : category || t.catalog
  const count = isPopular ? t.brandsThere(shown.length) : t.matches(shown.length)
  // Rows win over every other state, so a search under way doesn't empty the list. Only without
  // rows does it show loading, then failure, then that there is nothing. `shown` is already
  // filtered, so the last note also appears when all that was found is on the sheet. A manual
  // popover isn't closed by the browser on a press outside; the picker does that by no longer
  // drawing it.
  return (
    // A press on it would take the focus from the field, and close it before it is tapped.
    // biome-ignore lint/a11y/noStaticElementInteractions: what is tapped are the buttons in it
    <div
      ref={list}
      popover="manual"
      className={styles.list}
      data-testid={testId}
      onMouseDown={(e) => e.preventDefault()}
    >
      {shown.length > 0 ? (
        <>
          <p className={styles.head}>
            {isPopular ? <GlassIcon /> : <SparkleIcon />}
            <span>{size ? `${title} · ${sizeLabel(size)}` : title}</span>
            <span>{count}</span>
          </p>
          <ul>
            {shown.map((brand) => (
              <li key={`${brand.brandId} ${brand.variantId} ${masterNameOf(brand)}`}>
                <Suggestion brand={brand} isOneSize={Boolean(size)} onTap={() => onPick(brand)} />
              </li>
            ))}
          </ul>
        </>
      ) : isLoading ? (
        <p className={styles.note} role="status">
          <Ring size={16} />
          {asksPopular ? t.loadingBrands : t.searching}
        </p>
      ) : hasFailed ? (
        <LoadFailed failed={t.catalogNotSearched} onRetry={names.load} />
      ) : (
        <p className={styles.note} role="status">
          <EditIcon />
          {isPopular ? t.noBrandsYet : t.noCatalogMatch}
        </p>
      )}
    </div>
  )
})

interface SuggestionProps {
  brand: MasterBrand
  /** All have the row's size. Else only theirs tells two of one name apart. */
  isOneSize: boolean
  onTap: () => void
}

function Suggestion({ brand, isOneSize, onTap }: SuggestionProps) {
  // A missing price becomes 0, and 0 is not shown.
  const { boldStart, boldLength, mrp = 0 } = brand
  const [name, brandName] = [masterNameOf(brand), brand.brandName.trim()]
  // A second line only for what the first doesn't say. A brand "Gold" under the name "GOLD" is
  // left out, as the comparison ignores case; `filter` drops the `false` entries, so the separator
  // stands only between two real parts.
  const more = [
    brandName.toLowerCase() !== name.toLowerCase() && brandName,
    !isOneSize && sizeLabel(brand.size),
  ].filter(Boolean)
  return (
    <Tap className={styles.suggestion} haptic="light" onTap={onTap}>
      <span className={shared.rest}>
        <DisplayNameText
          text={name}
          boldStart={boldStart}
          boldLength={boldLength}
          bold={{ fontWeight: 800 }}
          maxLines={2}
        />
        {more.length > 0 && (
          <span className={styles.brand} data-lines="1">
            {more.join(' · ')}
          </span>
        )}
      </span>
      {mrp > 0 && <span className={styles.mrp}>{formatWholeRupees(mrp)}</span>}
      <AddIcon className={styles.add} width={16} />
    </Tap>
  )
}
