import { useSyncExternalStore } from 'react'

/** From here on the list and a chat stand side by side. The home's column is as wide as the window up to there. */
const wide = () => matchMedia('(min-width: 900px)')

export const isWideLayout = (): boolean => wide().matches

const follow = (changed: () => void) => {
  const query = wide()
  query.addEventListener('change', changed)
  return () => query.removeEventListener('change', changed)
}

export const useWideLayout = (): boolean => useSyncExternalStore(follow, isWideLayout)
