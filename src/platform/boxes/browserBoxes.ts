import type { PhoneStore } from '../storage/PhoneStore.ts'
import type { Box, Boxes, BoxValue } from './Boxes.ts'

/** Every box lies in one object store under [box, key]: a new box needs no upgrade, and none is ever deleted. */
export function browserBoxes(store: PhoneStore): Boxes {
  return {
    open: (name) => browserBox(store, name),
    deleteAll: (isMeant) =>
      store.change('boxes', async (all) => {
        const keys = await all.getAllKeys()
        await Promise.all(keys.filter(([, key]) => isMeant(key)).map((key) => all.delete(key)))
      }),
  }
}

function browserBox(store: PhoneStore, name: string): Box {
  const startingWith = (prefix: string) => IDBKeyRange.bound([name, prefix], [name, `${prefix}\uffff`])
  const putAll = (entries: Readonly<Record<string, BoxValue | undefined>>) =>
    store.change('boxes', async (all) => {
      const put = ([key, value]: [string, BoxValue | undefined]) =>
        value === undefined ? all.delete([name, key]) : all.put(value, [name, key])
      const written = Object.entries(entries).map(put)
      // A page that goes takes back what isn't committed, also when all of it was asked for.
      all.transaction.commit()
      await Promise.all(written)
    })
  return {
    get: async (key) => (await store.open()).get('boxes', [name, key]),
    put: (key, value) => putAll({ [key]: value }),
    putAll,
    delete: (key) => putAll({ [key]: undefined }),
    keys: async () => (await (await store.open()).getAllKeys('boxes', startingWith(''))).map(([, key]) => key),
    withPrefix: async (prefix) => {
      const all = (await store.open()).transaction('boxes').store
      const range = startingWith(prefix)
      const [keys, values] = await Promise.all([all.getAllKeys(range), all.getAll(range)])
      return keys.map(([, key], i) => [key, values[i]!])
    },
    clear: () => store.change('boxes', (all) => all.delete(startingWith(''))),
  }
}
