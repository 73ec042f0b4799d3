import styles from './BvBrandName.module.css'

interface BvBrandNameProps {
  name: string
  /** Where the part that tells brands apart stands; else it is the first word. */
  boldStart?: number | undefined
  boldLength?: number | undefined
  suffix?: string
  fontSize?: number
}

export function BvBrandName({ name, boldStart, boldLength, suffix, fontSize }: BvBrandNameProps) {
  const [from, to] = boldPart(name, boldStart, boldLength)
  return (
    <span className={styles.name} style={{ fontSize }} data-lines="1">
      {name.slice(0, from)}
      <b>{name.slice(from, to)}</b>
      {name.slice(to)}
      {suffix}
    </span>
  )
}

export function boldPart(name: string, start?: number, length?: number): readonly [from: number, to: number] {
  if (start !== undefined && length !== undefined && start >= 0 && length >= 1 && start + length <= name.length) {
    return [start, start + length]
  }
  const blank = name.indexOf(' ')
  return [0, blank < 0 ? name.length : blank]
}
