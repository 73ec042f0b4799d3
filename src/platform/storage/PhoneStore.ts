import { type DBSchema, type IDBPDatabase, type IDBPObjectStore, openDB } from 'idb'
import type { BoxValue } from '../boxes/Boxes.ts'

interface PhoneStoreForm extends DBSchema {
  boxes: { key: [box: string, key: string]; value: BoxValue }
  secrets: { key: string; value: SealedText }
  secretKeys: { key: string; value: CryptoKey }
}
type Area = 'boxes' | 'secrets' | 'secretKeys'

export interface SealedText {
  readonly nonce: Uint8Array<ArrayBuffer>
  readonly sealed: ArrayBuffer
}

/** The phone's one IndexedDB, opened on first use and again whenever the browser has closed it. */
export class PhoneStore {
  private opened: Promise<IDBPDatabase<PhoneStoreForm>> | undefined

  open(): Promise<IDBPDatabase<PhoneStoreForm>> {
    this.opened ??= openDB<PhoneStoreForm>('brevanto', 1, {
      upgrade: (store) => {
        store.createObjectStore('boxes')
        store.createObjectStore('secrets')
        store.createObjectStore('secretKeys')
      },
      // A newer app in another window can't start before this one lets go.
      blocking: (_present, _wanted, event) => {
        ;(event.target as IDBDatabase).close()
        this.opened = undefined
      },
      terminated: () => {
        this.opened = undefined
      },
    }).catch((error) => {
      this.opened = undefined
      throw error
    })
    return this.opened
  }

  /** Ends when the changes are on the disk itself: they must outlive a flat battery. */
  async change<Name extends Area, T>(
    area: Name,
    work: (entries: IDBPObjectStore<PhoneStoreForm, [Name], Name, 'readwrite'>) => Promise<T>,
  ): Promise<T> {
    const step = (await this.open()).transaction(area, 'readwrite', { durability: 'strict' })
    const [result] = await Promise.all([work(step.store), step.done])
    return result
  }
}
