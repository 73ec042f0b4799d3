import { useLayoutEffect, useRef, useState } from 'react'
import { Work } from '#core/drafts/Work.ts'
import type { JsonObject } from '#core/json/JsonObject.ts'

/** What is entered in a form that has no state class: `useWork(() => ({ codes, reason }))`. */
export function useWork(read: () => JsonObject): Work {
  const now = useRef(read)
  useLayoutEffect(() => {
    now.current = read
  })
  const [work] = useState(() => new Work(() => now.current()))
  return work
}
