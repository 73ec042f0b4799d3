/*
 * Asks for a rating, tags and a comment after an AI flow has finished, and hands them to
 * `AIFeedbackEntries`. The flow decides the title and three of the six tags; the other three are
 * the same for each flow. Everything chosen stays in local state until it is submitted, so
 * skipping leaves no trace.
 */
import { type CSSProperties, useEffect, useState } from 'react'
import { CustomButton, PrimaryButton } from '#kit/controls/Button.tsx'
import { Chip } from '#kit/controls/ChoiceChips.tsx'
import { CustomTextField } from '#kit/controls/Field.tsx'
import { Tap } from '#kit/controls/Tap.tsx'
import { CheckIcon, StarIcon } from '#kit/icons.ts'
import type { ScreenProps } from '#kit/stack/Door.ts'
import shared from '#kit/theme/shared.module.css'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import StarBorder from '~icons/ic/baseline-star-border'
import styles from './AIFeedbackBottomSheet.module.css'
import { AIFeedbackEntries, type AIFlowType } from './AIFeedbackEntries.ts'
import { aiFeedbackTexts } from './texts/index.ts'

const OPENING_MS = 200

/** Tags are kept under their English wording, whatever language they are shown in. */
const tagTexts = {
  Accurate: 'accurate',
  Fast: 'fast',
  'Easy to use': 'easyToUse',
  'Correct quantities': 'correctQuantities',
  'Wrong items': 'wrongItems',
  'Missing items': 'missingItems',
  'Matched receipts': 'matchedReceipts',
  'Needs improvement': 'needsImprovement',
  'Correct prices': 'correctPrices',
} as const
type Tag = keyof typeof tagTexts

/**
 * `satisfies` checks that each flow is there and that its tags are known, yet keeps the titles as
 * literals, which looking them up in the texts needs.
 */
const flows = {
  stock_setup: { title: 'stockSetupDone', tags: ['Correct quantities', 'Wrong items', 'Missing items'] },
  daily_sales: { title: 'dailySalesDone', tags: ['Matched receipts', 'Needs improvement', 'Missing items'] },
  purchase_entry: { title: 'purchaseDone', tags: ['Correct prices', 'Wrong items', 'Needs improvement'] },
} as const satisfies Record<AIFlowType, { title: string; tags: readonly Tag[] }>

export default function AIFeedbackBottomSheet(props: ScreenProps<{ flowType: AIFlowType; subtitle: string }>) {
  const { flowType, subtitle, close } = props
  const t = useTexts(aiFeedbackTexts)
  const app = useApp()
  const { clock, haptics } = app.platform
  // 0 means that no star was tapped yet. Stars set 1 to 5, so once given, a rating can be changed
  // but not taken back.
  const [rating, setRating] = useState(0)
  const [tags, setTags] = useState<readonly Tag[]>([])
  const [comment, setComment] = useState('')
  // What `after` returns is passed on to React as the cleanup of the effect; braces around the
  // body would lose it.
  useEffect(() => clock.after(OPENING_MS, () => haptics.medium()), [clock, haptics])

  const flow = flows[flowType]
  // Tags keep the order in which they were tapped. Tapping Fast, Correct prices and Fast again
  // leaves just Correct prices.
  const toggle = (tag: Tag) => setTags(tags.includes(tag) ? tags.filter((other) => other !== tag) : [...tags, tag])
  // Reached only with a rating, since the button has no `onTap` at 0. The entry is written before
  // the sheet closes.
  const submit = () => {
    app.get(AIFeedbackEntries).add({ flowType, rating, tags, comment })
    close()
  }
  // A rating of 3 fills stars 1 to 3 and marks the same three as pressed for screen readers.
  return (
    <div className={styles.sheet}>
      <CheckIcon className={styles.badge} />
      <h2 className={styles.title}>{t[flow.title]}</h2>
      <p className={shared.soft}>{subtitle}</p>
      <p>{t.howWasIt}</p>
      <div className={styles.stars}>
        {[1, 2, 3, 4, 5].map((star) => (
          <Tap
            key={star}
            className={styles.star}
            style={{ '--place': star } as CSSProperties}
            aria-label={t.stars(star)}
            aria-pressed={star <= rating}
            haptic="selection"
            onTap={() => setRating(star)}
          >
            {star <= rating ? <StarIcon /> : <StarBorder />}
          </Tap>
        ))}
      </div>
      <div className={styles.tags}>
        {(['Accurate', 'Fast', 'Easy to use', ...flow.tags] as const).map((tag) => (
          <Chip key={tag} label={t[tagTexts[tag]]} selected={tags.includes(tag)} onTap={() => toggle(tag)} />
        ))}
      </div>
      <CustomTextField label={t.tellUsMore} isLabelHidden value={comment} onChange={setComment} lines={3} />
      <PrimaryButton label={t.submit} haptic="light" onTap={rating ? submit : undefined} />
      <CustomButton kind="text" label={t.skip} onTap={close} />
    </div>
  )
}
