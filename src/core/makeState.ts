import { type AnnotationsMap, makeObservable } from 'mobx'

/**
 * Views observe the object from now on, but for what `other` names, and its methods can be passed on as they are. MobX's
 * own way to name all fields at once refuses classes that extend another one.
 */
export function makeState<T extends object, Hidden extends PropertyKey = never>(
  object: T,
  other?: AnnotationsMap<T, NoInfer<Hidden>>,
): T {
  const names = new Set([...Reflect.ownKeys(object), ...Reflect.ownKeys(Object.getPrototypeOf(object))])
  names.delete('constructor')
  names.delete('app')
  const all = Object.fromEntries([...names].map((name) => [name, true]))
  return makeObservable(object, { ...all, ...other } as AnnotationsMap<T, Hidden>, { autoBind: true })
}
