import { Tap } from '../controls/Tap.tsx'
import { CloseIcon } from '../icons.ts'
import shared from '../theme/shared.module.css'
import styles from './ChosenChips.module.css'

export interface Chosen {
  readonly id: string
  readonly name: string
}

interface Props {
  chosen: readonly Chosen[]
  /** Said when nothing is chosen. */
  none: string
  /** Read aloud for the cross of each chip. */
  remove: string
  /** Without it nothing can be taken out. */
  onRemove?: ((id: string) => void) | undefined
  /** Before "-chip-" and the id, or "-none". */
  testId: string
}

const MOST = 12

/** What is chosen in a long list, so that nobody has to look for it there. */
export const ChosenChips = ({ chosen, none, remove, onRemove, testId }: Props) =>
  chosen.length === 0 ? (
    <p className={shared.soft} data-testid={`${testId}-none`}>
      {none}
    </p>
  ) : (
    <ul className={shared.chips8}>
      {chosen.slice(0, MOST).map(({ id, name }) => (
        <li key={id} className={styles.chip} data-testid={`${testId}-chip-${id}`}>
          <span>{name}</span>
          {onRemove && (
            <Tap className={styles.cross} aria-label={`${remove}: ${name}`} onTap={() => onRemove(id)}>
              <CloseIcon width={18} />
            </Tap>
          )}
        </li>
      ))}
      {chosen.length > MOST && <li className={styles.chip}>+{chosen.length - MOST}</li>}
    </ul>
  )
