/*
 * A text field with a limit of 80 that shows its count only past 60: a text of 60 has no message,
 * one of 61 has 61/80.
 */
import { V2Field } from '#kit/controls/Field.tsx'

const MOST = 80
const WARN_FROM = 60

interface Props {
  label: string
  value: string
  disabled: boolean
  onChange: (text: string) => void
  testId: string
}

/** Counts the letters once there aren't many left. */
export const CountedField = (props: Props) => {
  const { length } = props.value
  return <V2Field {...props} maxLength={MOST} message={length > WARN_FROM && `${length}/${MOST}`} />
}
