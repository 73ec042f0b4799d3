/*
 * Builds the questions of the review group when it is constructed, decides who may read or resolve
 * them, and works out how each one stands from the group's messages. The constructor ties a
 * question to the message with the same body, and replies to that message count as its answers.
 * Resolving goes through the same checks as reading.
 */
import { refuse } from '../answers.ts'
import { Chats } from '../chat/Chats.ts'
import type { Group } from '../chat/Group.ts'
import { REVIEW_GROUP, reviewQuestions } from '../chat/reviewStory.ts'
import { demoId } from '../demo.ts'
import type { Person } from '../people/People.ts'
import type { World } from '../World.ts'

interface Asked {
  readonly id: string
  readonly group: Group
  /** The message of the group that asked. */
  readonly prompt: string
  readonly body: string
  resolved?: { readonly reason: string; readonly by: string }
}

/** What the desk asks in the groups where it reviews. Whoever answers the message has answered the question. */
export class OpsQuestions {
  private readonly all: readonly Asked[]

  constructor(world: World) {
    const group = world.get(Chats).group(REVIEW_GROUP)
    this.all = reviewQuestions.map(({ name, body }) => ({
      id: demoId(`ops question ${name}`),
      group,
      prompt: group.messages.find((message) => message.body === body)?.id ?? demoId(`message of ${name}`),
      body,
      ...(name === 'resolved' && { resolved: { reason: 'Doosra panna liya', by: 'desk' } }),
    }))
    // The group goes out as its id only, not with all its messages.
    world.shows('ops_questions', () => this.all.map(({ group, ...asked }) => ({ group_id: group.id, ...asked })))
  }

  of(group: Group, person: Person): readonly Asked[] {
    group.of(person)
    if (group.form.profile !== 'ops_review')
      refuse(404, { code: 'ops_review_disabled', error: 'Nothing is reviewed here' })
    if (!['owner', 'admin'].includes(person.role)) refuse(403, { code: 'forbidden', error: 'Owner or admin only' })
    return this.all.filter((asked) => asked.group === group)
  }

  resolve(group: Group, person: Person, id: string, reason: string): void {
    const asked = this.of(group, person).find((one) => one.id === id) ?? refuse(404, 'No such question')
    if (reason.length < 3 || reason.length > 1000) refuse(400, { code: 'invalid_reason', error: 'Say why' })
    // The first reason stays: a second call passes the same checks and changes nothing.
    asked.resolved ??= { reason, by: person.id }
  }

  json = ({ id, group, prompt, body, resolved }: Asked) => {
    // The newest reply that has a sender counts. An unresolved question goes from open to answered
    // once there is such a reply; a resolved one stays resolved with or without it, and still
    // shows the answer.
    const answer = group.messages.findLast((message) => message.reply_to_id === prompt && message.sender_id)
    return {
      id,
      prompt_message_id: prompt,
      source_group_id: group.id,
      status: resolved ? 'resolved' : answer ? 'answered' : 'open',
      body,
      answer_body: answer?.body ?? null,
    }
  }
}
