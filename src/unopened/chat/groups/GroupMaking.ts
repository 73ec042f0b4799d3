import { InApp } from '#core/InApp.ts'
import { ComparedSave } from '#core/pending/ComparedSave.ts'
import type { SureSave } from '#core/pending/SureSave.ts'
import { ChatApi } from '#data/chat/chat/ChatApi.ts'
import type { ChatGroup } from '#data/chat/chat/ChatGroup.ts'
import { createGroup, groupMadeSince, type NewGroup } from '#data/chat/chat/groupEdits.ts'
import { listGroups } from '#data/chat/chat/listGroups.ts'
import { responseOf } from '#data/chat/chat/responseOf.ts'

/** Makes one group, whatever becomes of the answer. */
export class GroupMaking extends InApp {
  readonly #api = this.app.get(ChatApi)
  readonly #compared: ComparedSave<readonly ChatGroup[]> = new ComparedSave(this.app)
  #id: string | undefined

  get saving(): SureSave {
    return this.#compared.saving
  }

  /** Answers its id. `name`: under which the server will list it. */
  async make(group: NewGroup, name: string): Promise<string | undefined> {
    const end = await this.#compared.save({
      see: async () => (await listGroups(this.#api)).value,
      send: async (id) => {
        const result = await createGroup(this.#api, group, id)
        this.#id = result.value
        return responseOf(result)
      },
      isDone: (now, before) => {
        this.#id ??= groupMadeSince(new Set(before.map(({ id }) => id)), now, name)
        return this.#id !== undefined
      },
    })
    return end === 'saved' ? this.#id : undefined
  }
}
