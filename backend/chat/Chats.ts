/*
 * Holds the chat groups and the sockets listening to them, and brings messages to both. A new
 * message goes through `post`: it is added to its group, sent to the listeners and then pushed to
 * phones. `tell` and `send` reach the listeners alone and store nothing. The groups are filled in
 * once, by the constructor.
 */
import { refuse } from '../answers.ts'
import type { ServerSocket } from '../LiveSockets.ts'
import type { Person } from '../people/People.ts'
import { Pushes } from '../push/Pushes.ts'
import type { World } from '../World.ts'
import { demoGroups } from './demoGroups.ts'
import type { Group, Message, NewMessage } from './Group.ts'

interface Listener {
  readonly socket: ServerSocket
  readonly person: Person
  readonly group: Group
}

/** The groups of every tenant, and who is listening to them just now. */
export class Chats {
  readonly groups: Group[] = []
  private readonly listeners = new Set<Listener>()
  private readonly world: World

  constructor(world: World) {
    this.world = world
    demoGroups(world, (group) => this.groups.push(group))
  }

  /**
   * Finds a group by its id alone and does not ask who wants it; `of` and `message` go by
   * membership.
   */
  group = (id: unknown): Group => this.groups.find((group) => group.id === id) ?? refuse(403, 'No such group')

  of = (person: Person): Group[] => this.groups.filter((group) => group.belongs(person))

  /** The message and its group, for somebody who belongs there. */
  message(id: string, person: Person): { group: Group; message: Message } {
    // Only his own groups are searched, so a message from elsewhere is as unknown to him as one
    // that does not exist.
    for (const group of this.of(person)) {
      const message = group.messages.find((one) => one.id === id)
      if (message) return { group, message }
    }
    refuse(404, 'No such message')
  }

  post(group: Group, message: NewMessage): Message {
    // The clock's time is only a default: a `created_at` that the message brings along is spread
    // later and wins.
    const added = group.add({ created_at: this.world.clock.now().toISOString(), ...message })
    this.tell(group, added)
    this.push(group, added)
    return added
  }

  /** Everybody hears it, also who wrote it. */
  tell(group: Group, message: Message): void {
    // The frame is built for each person, because what `shown` gives depends on his own
    // membership.
    this.send(group, (person) => ({ type: 'message', message: group.shown(message, group.of(person)) }))
  }

  /** To the phones of the others, unless they want none from this group. */
  private push(group: Group, { sender_id, sender_name, body }: Message): void {
    const pushes = this.world.get(Pushes)
    for (const person of pushes.people) {
      // `belongs` is asked before `group.of(person)`, so that the membership is only read for
      // somebody who has one.
      if (person.id === sender_id || !group.belongs(person) || group.of(person).muted) continue
      const data = { type: 'chat_message', group_id: group.id }
      pushes.send(person, { title: sender_name || group.form.name, body, data })
    }
  }

  send(group: Group, frame: (person: Person) => unknown): void {
    // Goes by socket, not by person: somebody with two open sockets on this group hears it twice.
    for (const { socket, person, group: heard } of this.listeners) if (heard === group) socket.send(frame(person))
  }

  listen(socket: ServerSocket, person: Person, group: Group): void {
    // The same object is needed again on closing, since a set finds its members by identity.
    const listener = { socket, person, group }
    this.listeners.add(listener)
    socket.onClose(() => this.listeners.delete(listener))
  }
}
