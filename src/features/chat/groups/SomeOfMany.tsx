import type { ComponentProps } from 'react'
import { V2SearchField } from '#kit/controls/SearchField.tsx'
import { CheckList } from '#kit/pick/CheckList.tsx'
import { type Chosen, ChosenChips } from '#kit/pick/ChosenChips.tsx'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { groupTexts } from './texts/index.ts'

/** Below so many rows nobody needs to search. */
const SEARCHED_FROM = 6

interface Props extends Omit<ComponentProps<typeof CheckList>, 'testId'> {
  chosen: readonly Chosen[]
  /** How many rows there are without a search. */
  count: number
  searchHint: string
  onSearch: (text: string) => void
  /** Before "-chip-", "-search" and "-list". */
  testId: string
}

/** A list to tick, with what is chosen above it. */
export function SomeOfMany({ chosen, count, searchHint, onSearch, testId, ...list }: Props) {
  const { nothingSelected } = useTexts(groupTexts)
  const { remove } = useTexts(commonTexts)
  return (
    <>
      <ChosenChips
        chosen={chosen}
        none={nothingSelected}
        remove={remove}
        testId={testId}
        onRemove={list.disabled ? undefined : list.onToggle}
      />
      {count >= SEARCHED_FROM && <V2SearchField hint={searchHint} testId={`${testId}-search`} onChange={onSearch} />}
      <CheckList {...list} testId={`${testId}-list`} />
    </>
  )
}
