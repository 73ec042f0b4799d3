import { useEffect } from 'react'
import { trustedUpdateUri } from '#core/update/updateLink.ts'
import { useApp } from '#l10n/useApp.ts'

const LOOK_AGAIN_MS = 60_000

/**
 * What a tap on "Update" does: it opens the link, and lets in the newer app that waits on this phone. Nothing when
 * there is neither. The tap answers whether the link could be opened. Only an `observer` sees a newer app arrive.
 */
export function useUpdate(link: string): (() => boolean) | undefined {
  const { updates, links, device } = useApp().platform
  const trusted = trustedUpdateUri(link, undefined, device.abiName)
  if (!trusted && !updates.waiting) return undefined
  return () => {
    const isOpened = !trusted || links.open(trusted)
    updates.takeOver()
    return isOpened
  }
}

/** Asks for a newer app as long as the view is open, for one that keeps the user from his work. */
export function useLookForUpdate() {
  const { updates, clock } = useApp().platform
  useEffect(() => {
    void updates.look()
    return clock.every(LOOK_AGAIN_MS, () => void updates.look())
  }, [updates, clock])
}
