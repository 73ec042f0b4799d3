import { useCallback, useLayoutEffect, useState, useSyncExternalStore } from 'react'
import { PhotoAddresses } from '#core/photos/PhotoAddresses.ts'
import { isForGood } from '#core/photos/photoUrl.ts'
import { ReviewPhotoLoader } from '#core/photos/ReviewPhotoLoader.ts'
import { useApp } from '#l10n/useApp.ts'

interface PhotoState {
  readonly photo?: Blob
  /** For an `<img>`. */
  readonly address?: string
  readonly failed?: boolean
  /** Another try would change nothing. */
  readonly isBroken?: boolean
}

const waiting: PhotoState = {}

/** A private photo, for as long as the view shows it and the same person is signed in. */
export function usePhoto(url: string, decodeWidth?: number) {
  const app = useApp()
  const { session } = app
  const follow = useCallback((changed: () => void) => session.onChange(changed), [session])
  const generation = useSyncExternalStore(follow, () => session.generation)
  const [tries, setTries] = useState(0)
  const [state, setState] = useState<PhotoState & { for?: string }>(waiting)
  const wanted = `${generation} ${tries} ${decodeWidth} ${url}`

  // Before the browser paints: a photo that is there already never shows its placeholder.
  // biome-ignore lint/correctness/useExhaustiveDependencies: `wanted` names all that decides what is loaded
  useLayoutEffect(() => {
    const loader = app.get(ReviewPhotoLoader)
    let isWanted = true
    let release = () => {}
    const show = (photo: Blob) => {
      if (!isWanted) return
      const shown = app.get(PhotoAddresses).take(photo)
      release = shown.release
      setState({ photo, address: shown.address, for: wanted })
    }
    const ready = tries === 0 ? loader.peek(url, decodeWidth) : undefined
    if (ready) show(ready)
    else {
      loader.load(url, { retry: tries > 0, decodeWidth }).then(show, (failure) => {
        if (isWanted) setState({ failed: true, isBroken: isForGood(failure), for: wanted })
      })
    }
    return () => {
      isWanted = false
      release()
    }
  }, [app, wanted])

  return {
    ...(state.for === wanted ? state : waiting),
    retry: () => setTries(tries + 1),
    /** The browser can't read it: whoever shows it again asks the server again. */
    refuse: () => {
      app.get(ReviewPhotoLoader).drop(url)
      setState({ failed: true, for: wanted })
    },
  }
}
