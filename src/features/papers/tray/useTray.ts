import { createContext, useContext, useEffect, useState } from 'react'
import { useWhileOpen } from '#kit/stack/useLayer.ts'
import { given, useApp } from '#l10n/useApp.ts'
import type { PagePicture } from './PagePictures.ts'
import type { Panna } from './Panna.ts'
import { Tray } from './Tray.ts'
import type { TrayInput } from './TrayInput.ts'
import { TrayWords } from './TrayWords.ts'

interface ShownTray {
  readonly tray: Tray
  readonly words: TrayWords
  readonly retake: (page: Panna) => Promise<void>
  readonly edit: (page: Panna) => Promise<void>
  readonly remove: (page: Panna) => Promise<void>
}

export const TrayContext = createContext<ShownTray | null>(null)

/** The tray on the screen, for every piece inside it. */
export const useTray = (): ShownTray => given(useContext(TrayContext))

/** Opens a tray for as long as the view stands. */
export function useOpenedTray(input: TrayInput) {
  const app = useApp()
  const [opened] = useState(() => {
    const tray = new Tray(app, input)
    return { tray, words: new TrayWords(app, tray.state) }
  })
  // Led back to the same group at once, he finds in it what the tray has let go of by then.
  useWhileOpen(() => opened.tray.start())
  return opened
}

/** undefined while it is made; 'broken': it can't be shown. */
export function usePagePicture(path: string): PagePicture | 'broken' | undefined {
  const { pictures } = useTray().tray
  const [made, setMade] = useState<{ readonly path: string; readonly picture: PagePicture | 'broken' }>()
  useEffect(() => {
    let isWanted = true
    void pictures.of(path).then((picture) => isWanted && setMade({ path, picture: picture ?? 'broken' }))
    return () => {
      isWanted = false
    }
  }, [pictures, path])
  return made?.path === path ? made.picture : undefined
}
