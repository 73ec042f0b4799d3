/*
 * Lists sales that were begun but not booked, as cards that hand their draft to `onOpen` when
 * tapped. A long list starts shortened and can be opened and shortened again by a button below it;
 * that choice lives only as long as the component does.
 */
import { useState } from 'react'
import { IconBox } from '#classic/kit/layout/IconBox.tsx'
import type { SmartSaleDraft } from '#data/sales/smart-sale/SmartSaleDraft.ts'
import { CustomButton } from '#kit/controls/Button.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { BeerIcon, BottleIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { Row } from '#kit/layout/Row.tsx'
import shared from '#kit/theme/shared.module.css'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { draftWords } from './saleWords.ts'
import { smartSaleTexts } from './texts/index.ts'

/**
 * How many cards the short list shows. With 5 drafts there are 3 cards and a button naming 5; with
 * exactly 3 there is no button, as nothing is hidden.
 */
const FEW = 3

interface Props {
  drafts: readonly SmartSaleDraft[]
  onOpen: (draft: SmartSaleDraft) => unknown
}

/** Other sales that aren't booked yet. */
export function SavedDrafts({ drafts, onOpen }: Props) {
  const t = useTexts(smartSaleTexts)
  // When true, the end passed to `slice` is undefined, which means the whole list.
  const [isWhole, showAll] = useState(false)
  // Must stay below the hooks, which have to run in the same order on every render, even with no
  // drafts.
  if (drafts.length === 0) return null
  return (
    <section className={shared.stack8}>
      <h2>{t.savedDrafts}</h2>
      {drafts.slice(0, isWhole ? undefined : FEW).map((draft) => (
        <DraftCard key={draft.key} draft={draft} onTap={() => onOpen(draft)} />
      ))}
      {drafts.length > FEW && (
        <CustomButton
          kind="text"
          haptic="light"
          label={isWhole ? t.showLess : t.seeAllDrafts(drafts.length)}
          testId="smart-sale-all-drafts"
          onTap={() => showAll(!isWhole)}
        />
      )}
    </section>
  )
}

/**
 * The order of `drafts` is kept as given, and each card is keyed by `draft.key`.
 */
function DraftCard({ draft, onTap }: { draft: SmartSaleDraft; onTap: () => unknown }) {
  // The chips are keyed by their own text, so the words of one draft must differ from each other.
  const { line, chips } = draftWords(useApp(), draft)
  // Any category other than beer gets the bottle and the blue tone.
  const isBeer = draft.category === 'beer'
  const Icon = isBeer ? BeerIcon : BottleIcon
  const colour = isBeer ? 'var(--amber-deep)' : 'var(--blue)'
  return (
    <Card look="older" pad={12} testId="smart-sale-draft" onTap={onTap}>
      <Row
        inCard
        lead={<IconBox icon={<Icon />} tone={colour} fill="var(--container)" />}
        title={draft.shopName}
        sub={[
          line,
          <span key="chips" className={shared.chips6}>
            {chips.map((chip) => (
              <Tag key={chip} label={chip} />
            ))}
          </span>,
        ]}
        chevron
      />
    </Card>
  )
}
