import type { ReactNode } from 'react'
import { Row } from './Row.tsx'
import styles from './SettingEntryRow.module.css'

interface Props<Id extends string> {
  id: Id
  icon: ReactNode
  label: string
  /** Its element key; "v2-setting-" and the id unless given. */
  kunji?: string
  /** In red, for what ends something. */
  laal?: boolean
  onPick: (id: Id) => unknown
}

/** An entry of a settings sheet. */
export const SettingEntryRow = <Id extends string>({ id, icon, label, kunji, laal, onPick }: Props<Id>) => (
  <div className={styles.tile} data-red={laal || undefined}>
    <Row
      lead={icon}
      title={label}
      danger={laal}
      chevron
      look="v2"
      testId={kunji ?? `v2-setting-${id}`}
      onTap={() => onPick(id)}
    />
  </div>
)
