import { type RefObject, useLayoutEffect, useRef } from 'react'
import type { Composer } from './Composer.ts'

/** For the field in which one writes: the composer gives it the focus, and takes it away. */
export function useComposerField(composer: Composer): RefObject<HTMLTextAreaElement | null> {
  const field = useRef<HTMLTextAreaElement>(null)
  useLayoutEffect(() => {
    composer.field = field.current
    return () => {
      composer.field = null
    }
  }, [composer])
  return field
}
