import { observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import { makeState } from '#core/makeState.ts'
import type { Box } from '#platform/boxes/Boxes.ts'
import type { PhotoJobPata } from './DaudHaalat.ts'
import { PAGE_SETS, type PageSet } from './planPhotoJobs.ts'

/** Pages that the server has. */
interface SentGroup {
  readonly id: string
  readonly category: PageSet
  readonly pages: number
  /** Where they lie on this phone until all have gone. */
  readonly paths: readonly string[]
  /** Chosen once more, they are known by these. */
  readonly hashes: readonly string[]
}

/**
 * Which pages of one shop's register have gone, on the phone's disk until the runner has all of them: whoever is
 * interrupted sends only the others.
 */
export class SentPages {
  /** By the id under which they were sent. */
  private groups: ReadonlyMap<string, SentGroup> = new Map()
  readonly #box: Box
  readonly #key: string

  constructor({ platform, session }: App, shopId: string) {
    this.#box = platform.boxes.open('register')
    this.#key = `v2-register-upload:${session.getTenantId()}:${session.getUserId()}:${shopId}`
    makeState<this, 'groups'>(this, { groups: observableRef, has: false, hashesOf: false })
  }

  get all(): readonly SentGroup[] {
    return [...this.groups.values()]
  }

  /** The app may have died between the runner's record and the end of this one: answers the paths of what it follows. */
  async load(isWithRunner: (id: string) => boolean): Promise<ReadonlySet<string>> {
    const all = read(await this.#box.get(this.#key).catch(() => undefined))
    runInAction(() => {
      this.groups = new Map(all.filter(([, { id }]) => !isWithRunner(id)))
    })
    return new Set(all.flatMap(([, { id, paths }]) => (isWithRunner(id) ? paths : [])))
  }

  async add(uploadId: string, group: SentGroup): Promise<void> {
    const groups = new Map(this.groups).set(uploadId, group)
    await this.#box.put(this.#key, written(groups))
    runInAction(() => {
      this.groups = groups
    })
  }

  /** Whoever left meanwhile may have sent more pages from a new form: their record stays. */
  async forget(): Promise<void> {
    if ((await this.#box.get(this.#key)) === written(this.groups)) await this.#box.delete(this.#key)
  }

  has = (path: string): boolean => this.all.some(({ paths }) => paths.includes(path))

  hashesOf = (set: PageSet): readonly string[] =>
    this.all.flatMap(({ category, hashes }) => (category === set ? hashes : []))

  count(set: PageSet): number {
    return this.all.reduce((sum, { category, pages }) => (category === set ? sum + pages : sum), 0)
  }

  /** For the runner. Beer first; each begins where the one before has ended. */
  get jobs(): readonly PhotoJobPata[] {
    let dikhOffset = 0
    return PAGE_SETS.flatMap((set) => this.all.filter(({ category }) => category === set)).map(
      ({ id, category, pages, hashes }) => {
        const job = { jobId: id, vargh: category, dikhOffset, panne: pages, hashes }
        dikhOffset += pages
        return job
      },
    )
  }
}

const written = (groups: ReadonlyMap<string, SentGroup>) => JSON.stringify(Object.fromEntries(groups))

/** What can't be read is sent again, and the server knows it. */
function read(kept: unknown): [uploadId: string, SentGroup][] {
  try {
    return Object.entries(JSON.parse(String(kept ?? '{}'))).map(([uploadId, entry]) => {
      const json = new JsonFields(entry)
      const category = json.text('category') === 'beer' ? 'beer' : 'non_beer'
      const pages = json.required('wholeNumber', 'pages')
      const [paths, hashes] = [json.texts('paths'), json.texts('hashes')]
      return [uploadId, { id: json.required('text', 'id'), category, pages, paths, hashes }]
    })
  } catch {
    return []
  }
}
