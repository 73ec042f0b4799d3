import { observable, reaction, runInAction } from 'mobx'
import { useState, useSyncExternalStore } from 'react'
import { Work } from '#core/drafts/Work.ts'
import type { JsonObject } from '#core/json/JsonObject.ts'
import type { TypedFields } from '#core/pending/EntryRules.ts'

/** What is typed into a form that needs no state of its own: `<V2Field label={t.city} {...field('city')} />`. */
export function useTyped<T extends object>(start: T | (() => T)) {
  const [form] = useState(() => typedForm(typeof start === 'function' ? start() : start))
  const typed = useSyncExternalStore(form.subscribe, form.get)
  const { get, change, work, ofEntry } = form
  const field = <Name extends keyof T>(name: Name) => ({
    value: typed[name],
    onChange: (value: T[Name]) => change({ [name]: value } as unknown as Partial<T>),
  })
  // `get`: for what outlives one drawing of the page, such as the request of an `Entry`.
  return { typed, get, change, field, work, ofEntry }
}

/** The same without a view. An `Entry` hears each letter at once, and not when the page is drawn next. */
export function typedForm<T extends object>(start: T) {
  const held = observable.box(start, { deep: false })
  const get = () => held.get()
  const change = (fields: Partial<T>) => runInAction(() => held.set({ ...get(), ...fields }))
  return {
    get,
    change,
    subscribe: (onChange: () => void) => reaction(get, onChange),
    work: new Work(() => get() as JsonObject),
    /** `EntryRules.typed`, for an `Entry` that the view makes. */
    ofEntry: {
      read: () => get() as JsonObject,
      bringBack: ({ json }) => change({ ...start, ...(json as Partial<T>) }),
    } satisfies TypedFields as TypedFields,
  }
}
