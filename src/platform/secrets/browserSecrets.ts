import type { PhoneStore, SealedText } from '../storage/PhoneStore.ts'
import type { Secrets } from './Secrets.ts'

const KEY = 'values'
const bytes = (text: string) => new TextEncoder().encode(text)
/** The name is sealed in with the value: an entry moved under another name can't be opened. */
const sealFor = (name: string, nonce: Uint8Array<ArrayBuffer>) => ({
  name: 'AES-GCM',
  iv: nonce,
  additionalData: bytes(name),
})

/** Values sealed with a key that scripts can use but never read. */
export function browserSecrets(store: PhoneStore): Secrets {
  const unseal = async (name: string, { nonce, sealed }: SealedText) =>
    new TextDecoder().decode(await crypto.subtle.decrypt(sealFor(name, nonce), await readKey(store), sealed))
  return {
    read: async (name) => {
      const found = await (await store.open()).get('secrets', name)
      return found && unseal(name, found)
    },
    write: async (name, value) => {
      const nonce = crypto.getRandomValues(new Uint8Array(12))
      const sealed = await crypto.subtle.encrypt(sealFor(name, nonce), await readKey(store), bytes(value))
      await store.change('secrets', (all) => all.put({ nonce, sealed }, name))
    },
    delete: (name) => store.change('secrets', (all) => all.delete(name)),
    readAll: async () => {
      const all = (await store.open()).transaction('secrets').store
      const [names, found] = await Promise.all([all.getAllKeys(), all.getAll()])
      const values = await Promise.all(names.map(async (name, i) => [name, await unseal(name, found[i]!)] as const))
      return Object.fromEntries(values)
    },
    deleteAll: () => store.change('secrets', (all) => all.clear()),
  }
}

async function readKey(store: PhoneStore): Promise<CryptoKey> {
  const kept = await (await store.open()).get('secretKeys', KEY)
  if (kept) return kept
  const made = await crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, ['encrypt', 'decrypt'])
  // Another window may have got here first: then its key stays, and both use it.
  return store.change('secretKeys', async (all) => {
    const winner = (await all.get(KEY)) ?? made
    if (winner === made) await all.put(made, KEY)
    return winner
  })
}
