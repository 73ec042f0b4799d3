import { callTexts } from '#data/chat/calls/texts/index.ts'
import { Tap } from '#kit/controls/Tap.tsx'
import { CallIcon, VideoIcon } from '#kit/icons.ts'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './calls.module.css'

interface Props {
  /** Read aloud with each button: there are many of them in a list. */
  name: string
  voiceTestId: string
  videoTestId: string
  onCall: (video: boolean) => void
}

/** At the end of a person's row. */
export function CallTwoWays({ name, voiceTestId, videoTestId, onCall }: Props) {
  const { voiceCall, videoCall } = useTexts(callTexts)
  const ways = [
    { Icon: CallIcon, label: voiceCall, testId: voiceTestId, video: false },
    { Icon: VideoIcon, label: videoCall, testId: videoTestId, video: true },
  ]
  return (
    <span className={styles.ways}>
      {ways.map(({ Icon, label, testId, video }) => (
        <Tap key={testId} title={label} aria-label={`${label}, ${name}`} testId={testId} onTap={() => onCall(video)}>
          <Icon width={24} />
        </Tap>
      ))}
    </span>
  )
}
