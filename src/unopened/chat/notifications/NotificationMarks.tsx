/*
 * Draws the marks by which a notification is recognised, the same in its row and in its sheet.
 * Both marks take their colour from notificationLook by the type, so icon and tag agree.
 */
import { IconBox } from '#classic/kit/layout/IconBox.tsx'
import { Tag } from '#kit/controls/Tag.tsx'
import { Badged } from '#unopened/kit/layout/Badged.tsx'
import type { AppNotification } from './AppNotification.ts'
import { notificationLook, readable, tint } from './notificationLook.ts'
import { notificationTypeLabel } from './notificationRules.ts'
import styles from './notifications.module.css'

/** What it is about, and whether it is urgent. */
export function TypeIcon({ type, priority }: Pick<AppNotification, 'type' | 'priority'>) {
  const { Icon, colour } = notificationLook(type)
  // Compared as written: exactly "urgent" or "high" gets the exclamation mark. With another
  // priority, or none, `mark` is false instead of an element.
  const isUrgent = priority === 'urgent' || priority === 'high'
  const mark = isUrgent && (
    <span className={styles.urgent} data-priority={priority} role="img" aria-label={priority}>
      !
    </span>
  )
  return (
    <Badged badge={mark}>
      <IconBox icon={<Icon />} tone={colour} fill={tint(colour)} />
    </Badged>
  )
}

export function TypeAndAge({ type, age }: { type: string; age: string }) {
  const { colour } = notificationLook(type)
  return (
    <span className={styles.about}>
      <Tag label={notificationTypeLabel(type)} ink={readable(colour)} fill={tint(colour)} />
      {age}
    </span>
  )
}
