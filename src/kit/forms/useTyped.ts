import { useState } from 'react'
import type { JsonObject } from '#core/json/JsonObject.ts'
import { useWork } from './useWork.ts'

/** What is typed into a form that needs no state of its own: `<V2Field label={t.city} {...field('city')} />`. */
export function useTyped<T extends object>(start: T | (() => T)) {
  const [typed, setTyped] = useState(start)
  const change = (fields: Partial<T>) => setTyped((before) => ({ ...before, ...fields }))
  const field = <Name extends keyof T>(name: Name) => ({
    value: typed[name],
    onChange: (value: T[Name]) => setTyped((before) => ({ ...before, [name]: value })),
  })
  const work = useWork(() => typed as JsonObject)
  return { typed, change, field, work }
}
