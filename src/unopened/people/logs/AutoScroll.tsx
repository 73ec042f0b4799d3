/*
 * Draws a toggle that keeps no state: a tap hands the opposite of `isOn` to the caller, who has to
 * pass it back.
 */
import { IconButton } from '#kit/controls/IconButton.tsx'
import { ToEndIcon } from '#kit/icons.ts'

interface Props {
  isOn: boolean
  onChange: (isOn: boolean) => void
}

/** Whether the list follows what is new. */
export const AutoScroll = ({ isOn, onChange }: Props) => (
  <IconButton
    label={isOn ? 'Auto-scroll ON' : 'Auto-scroll OFF'}
    tone={isOn ? 'var(--green-deep)' : undefined}
    icon={<ToEndIcon width={24} />}
    aria-pressed={isOn}
    haptic="light"
    testId="logs-follow"
    onTap={() => onChange(!isOn)}
  />
)
