import { runInAction } from 'mobx'
import type { JsonObject } from '../json/JsonObject.ts'
import type { TypedFields } from './EntryRules.ts'

/** `EntryRules.typed` for fields that hold texts, numbers or choices: `typedIn(this, 'amount', 'note')`. */
export function typedIn<Form extends object>(form: Form, ...names: (keyof Form & string)[]): TypedFields {
  const read = (): JsonObject => Object.fromEntries(names.map((name) => [name, form[name]]))
  const start = read()
  return {
    read,
    bringBack: ({ json }) =>
      runInAction(() => {
        // What an older version didn't know stays as the form began.
        for (const name of names) Object.assign(form, { [name]: name in json ? json[name] : start[name] })
      }),
  }
}
