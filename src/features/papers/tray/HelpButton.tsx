/*
 * Draws the button that opens and closes the tray's info panel, with the page's word as its look
 * and its status as its name. Whether the panel is open lives in `tray.state`, so other parts of
 * the tray can close it too.
 */
import { observer } from 'mobx-react-lite'
import { Tap } from '#kit/controls/Tap.tsx'
import { HeadsetIcon } from '#kit/icons.ts'
import type { Panna } from './Panna.ts'
import { useTray } from './useTray.ts'
import styles from './V2TrayScreen.module.css'

/** Opens what was found on the page. A page without a question needs no help. */
export const HelpButton = observer(function HelpButton({ page }: { page: Panna }) {
  const { tray, words } = useTray()
  const { word } = tray.state.stateOf(page)
  if (word === 'hari') return null
  const status = words.status(page)
  return (
    <Tap
      className={styles.help}
      data-word={word}
      title={status}
      aria-label={status}
      aria-expanded={tray.state.isInfoOpen}
      testId="tray-info"
      onTap={tray.state.toggleInfo}
    >
      <span data-testid={`tray-info-${word}`}>
        <HeadsetIcon />
        {words.text('tray.help')}
      </span>
    </Tap>
  )
})
