/*
 * Asks the user before a group is renamed, a member is removed or the group is left, and then does
 * it. Each dialog gives `saving.save` two functions: one sends the request, the other reads from
 * the server whether the change is there. When that reading fails the second answers undefined,
 * which is neither done nor not done. The callers learn only whether it came about.
 */
import { askSure } from '#classic/kit/forms/askSure.tsx'
import type { App } from '#core/App.ts'
import type { ApiResponse } from '#core/server/ApiResponse.ts'
import { ChatApi } from '#data/chat/chat/ChatApi.ts'
import type { ChatGroupInfo, ChatGroupMember } from '#data/chat/chat/ChatGroupInfo.ts'
import { groupInfo, listGroups } from '#data/chat/chat/groupCalls.ts'
import { leaveGroup, removeMember, renameGroup } from '#data/chat/chat/groupEdits.ts'
import { responseOf } from '#data/chat/chat/responseOf.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { failureText } from '#l10n/failures/failureText.ts'

const NO = 'Rehne do'

/**
 * Takes the app and the fallback first and the refusal later, so that the result can be handed to
 * a dialog as it is. A 403 has its own words; everything else goes through `failureText`.
 */
export const refusedOr =
  (app: App, otherwise: string) =>
  (refusal?: ApiResponse): string =>
    refusal?.statusCode === 403 ? 'Iski ijazat nahi hai' : failureText(app.get(Bhasha), refusal, otherwise)

/** Answers whether the group has another name now. */
export async function askName(app: App, { id, name }: ChatGroupInfo): Promise<boolean> {
  const api = app.get(ChatApi)
  // Set while saving and read after the dialog, because an unchanged name ends as 'saved' too and
  // the dialog's answer can't tell the two apart.
  let isSame = false
  const isDone = await askSure({
    title: 'Group ka naam',
    yes: 'Badlo',
    no: NO,
    reason: { label: 'Group ka naam', hint: 'jaise: Mahua Khera team', lines: 1, start: name, maxLength: 80 },
    testId: 'older-name',
    refused: refusedOr(app, 'Naam nahi badla'),
    save: async (saving, typed) => {
      isSame = typed === name
      // Typing "Mahua" over "Mahua" sends nothing and counts as saved, yet `askName` answers
      // false.
      if (isSame) return 'saved'
      return saving.save(
        async (requestId) => responseOf(await renameGroup(api, id, typed, requestId)),
        async () => {
          const { value } = await groupInfo(api, id)
          // Done means that the group bears the typed name now, not that this very request gave
          // it.
          return value && { isDone: value.name === typed }
        },
      )
    },
  })
  // The comparison with true makes a plain false of a dialog that ended without an answer.
  return isDone === true && !isSame
}

/** Answers whether he is out of the group. */
export function askRemove(
  app: App,
  groupId: string,
  { userId, name, source }: ChatGroupMember,
): Promise<true | undefined> {
  const api = app.get(ChatApi)
  // For a member whose source is 'auto' the text explains that a rule of the shop put him in and
  // that he leaves this group only.
  return askSure({
    title: `${name} ko hataayein?`,
    text:
      source === 'auto'
        ? `${name} is dukaan ke niyam se apne aap andar hai. Hataane par sirf is group se bahar hoga — purane message uske paas rahenge.`
        : 'Hataane par ye group inhe dikhna band ho jayega. Purane message inke paas rahenge.',
    yes: 'Hatao',
    no: NO,
    danger: true,
    testId: 'older-remove-yes',
    refused: refusedOr(app, 'Nahi hata'),
    save: (saving) =>
      saving.save(
        async () => responseOf(await removeMember(api, groupId, userId)),
        async () => {
          const { value } = await groupInfo(api, groupId)
          // Holds as soon as no member has this id, so an empty member list counts as removed as
          // well.
          return value && { isDone: value.members.every((member) => member.userId !== userId) }
        },
      ),
  })
}

/** Answers whether the user has left. */
export function askLeave(app: App, groupId: string, name: string): Promise<true | undefined> {
  const api = app.get(ChatApi)
  return askSure({
    title: `"${name}" chhod dein?`,
    text: 'Iske baad ye chat aapko nahi dikhegi. Purane message baaki logon ke paas rahenge.',
    yes: 'Chhod do',
    no: NO,
    danger: true,
    testId: 'older-leave-yes',
    failed: 'Nahi chhoot paya',
    save: (saving) =>
      saving.save(
        async () => responseOf(await leaveGroup(api, groupId)),
        async () => {
          const { value } = await listGroups(api)
          // The sign of having left is that the group is gone from the user's own list; an empty
          // list therefore counts too, while a list that couldn't be read says nothing.
          return value && { isDone: value.every(({ id }) => id !== groupId) }
        },
      ),
  })
}
