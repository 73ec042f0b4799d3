/*
 * Shows what a group is for as a card that folds and unfolds. The text is worked out anew on each
 * render from the group's profile and the language service, so the only thing kept here is whether
 * the card is open.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { Tap } from '#kit/controls/Tap.tsx'
import { OpenIcon } from '#kit/icons.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'
import { GroupSection } from './GroupSection.tsx'
import { groupPurpose } from './groupPurpose.ts'
import styles from './PurposeCard.module.css'
import { groupTexts } from './texts/index.ts'

/** Its first line, and all of it after a tap. */
export const PurposeCard = observer(function PurposeCard({ profile }: { profile: string }) {
  // Folded at first. While open, the first line leaves the head, because the body below repeats
  // it.
  const [isOpen, setOpen] = useState(false)
  const { aboutGroup } = useTexts(groupTexts)
  const text = groupPurpose(useApp().get(Bhasha), profile)
  // Stands after all the hooks, so that they run in the same order whether or not the profile has
  // a text.
  if (!text) return null
  return (
    <GroupSection>
      <Tap
        className={styles.head}
        aria-expanded={isOpen}
        testId="v2-group-description-toggle"
        onTap={() => setOpen(!isOpen)}
      >
        <span>
          <span className={styles.title}>{aboutGroup}</span>
          {!isOpen && (
            <span className={styles.first} data-lines="2">
              {text.split('\n')[0]}
            </span>
          )}
        </span>
        <OpenIcon className={styles.arrow} width={24} />
      </Tap>
      {isOpen && (
        <p className={styles.text} data-testid="v2-group-description-body">
          {text}
        </p>
      )}
    </GroupSection>
  )
})
