/*
 * Makes one chat group on the server and learns its id even when the answer to the request is
 * lost. The ids listed before sending are handed to the later look, which picks the group made
 * since then under the expected name; a direct answer fills the same field. `make` gives that id
 * out only when the save ends as 'saved'.
 */
import { InApp } from '#core/InApp.ts'
import { entryOf } from '#core/pending/entryOf.ts'
import type { SureSave } from '#core/pending/SureSave.ts'
import { ChatApi } from '#data/chat/chat/ChatApi.ts'
import { createGroup, groupMadeSince, type NewGroup } from '#data/chat/chat/groupEdits.ts'
import { listGroups } from '#data/chat/chat/listGroups.ts'
import { responseOf } from '#data/chat/chat/responseOf.ts'

interface GroupToMake {
  readonly group: NewGroup
  /** Under which the server will list it. */
  readonly name: string
}

/** Makes one group, whatever becomes of the answer. */
export class GroupMaking extends InApp {
  readonly #api = this.app.get(ChatApi)
  #id: string | undefined
  readonly #making = entryOf<GroupToMake>(this.app, {
    before: async () => (await listGroups(this.#api)).value?.map(({ id }) => id),
    look: async ({ name }, { before = [] }) => {
      const { value: groups } = await listGroups(this.#api)
      // `??=` keeps an id that `send` has stored already. When the listing fails, `look` returns
      // undefined and not false, so "couldn't see" stays apart from "isn't there".
      this.#id ??= groups && groupMadeSince(new Set(before), groups, name)
      return groups && this.#id !== undefined
    },
    send: async ({ group }, id) => {
      const result = await createGroup(this.#api, group, id)
      this.#id = result.value
      return responseOf(result)
    },
  })

  get saving(): SureSave {
    return this.#making.saving
  }

  /** Answers its id. */
  async make(group: NewGroup, name: string): Promise<string | undefined> {
    return (await this.#making.save({ group, name })) === 'saved' ? this.#id : undefined
  }
}
