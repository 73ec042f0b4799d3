import type { CSSProperties } from 'react'
import styles from './DisplayNameText.module.css'

interface Props {
  text: string
  /** The part that tells brands apart. Without it nothing is strong; `BvBrandName` would take the first word. */
  boldStart?: number | undefined
  boldLength?: number | undefined
  bold?: CSSProperties
  base?: CSSProperties
  maxLines: number
}

export function DisplayNameText({ text, boldStart, boldLength, bold, base, maxLines }: Props) {
  const parts = displayNameParts(text, boldStart, boldLength)
  return (
    <span className={styles.name} style={{ ...base, WebkitLineClamp: maxLines }}>
      {parts ? (
        <>
          {parts.before && `${parts.before}\u00a0`}
          <b style={bold}>{parts.middle}</b>
          {parts.after && `\u00a0${parts.after}`}
        </>
      ) : (
        text
      )}
    </span>
  )
}

export function displayNameParts(text: string, start = 0, length = 0) {
  const within = (at: number) => Math.min(Math.max(at, 0), text.length)
  const from = within(start)
  const to = within(from + length)
  const middle = length > 0 && from < to && text.slice(from, to).trim()
  return middle ? { before: text.slice(0, from).trimEnd(), middle, after: text.slice(to).trimStart() } : undefined
}
