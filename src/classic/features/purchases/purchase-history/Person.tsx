/*
 * Draws one entry of the audit trail: a title, a name, and a small line with role and time, of
 * which either may be missing.
 */
import { kitTexts } from '#classic/kit/texts/index.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { useDates } from '#l10n/dates/dates.ts'
import { roleLabel } from '#l10n/roles/roleLabel.ts'
import { useApp } from '#l10n/useApp.ts'
import { useTexts } from '#l10n/useTexts.ts'

interface PersonProps {
  title: string
  name: string
  role: string | undefined
  at: Date | undefined
}

/** Who has done something about a purchase, and when. */
export function Person({ title, name, role, at }: PersonProps) {
  const bhasha = useApp().get(Bhasha)
  const { user } = useTexts(kitTexts)
  const { moment } = useDates()
  // Missing parts are dropped before joining, so a role without a time leaves no dangling dot. An
  // empty name gives way to a general word.
  return (
    <p>
      <small>{title}</small>
      <b>{name || user}</b>
      <small>{[role && roleLabel(bhasha, role), at && moment(at)].filter(Boolean).join(' · ')}</small>
    </p>
  )
}
