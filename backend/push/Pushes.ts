import type { ServerSocket } from '../LiveSockets.ts'
import type { Person } from '../people/People.ts'
import type { World } from '../World.ts'

interface Push {
  readonly title?: string
  readonly body?: string
  readonly data?: unknown
}

interface PushDevice {
  readonly token: string
  readonly device_id: string
  readonly app_version: string
  readonly person: Person
}

/** Who is reached on which phones. The phones listen here, as real ones do at the phone service. */
export class Pushes {
  private devices: PushDevice[] = []
  private readonly phones = new Map<string, ServerSocket>()
  /** For phones that are switched off just now, by their tokens. */
  private readonly late = new Map<string, object[]>()

  constructor(world: World) {
    world.shows('push_devices', () => this.devices.map(({ person, ...device }) => ({ ...device, phone: person.phone })))
  }

  /** Those who are reached at all. */
  get people(): ReadonlySet<Person> {
    return new Set(this.devices.map(({ person }) => person))
  }

  /** A token belongs to the last person who registered it. */
  register(device: PushDevice): void {
    this.devices = [...this.devices.filter(({ token }) => token !== device.token), device]
  }

  unregister(token: unknown, person: Person): void {
    this.devices = this.devices.filter((device) => device.token !== token || device.person !== person)
  }

  /** On all his phones. */
  forget(person: Person): void {
    this.devices = this.devices.filter((device) => device.person !== person)
  }

  listen(token: string, phone: ServerSocket): void {
    this.phones.set(token, phone)
    for (const message of this.late.get(token) ?? []) phone.send(message)
    this.late.delete(token)
    phone.onClose(() => this.phones.get(token) === phone && this.phones.delete(token))
  }

  send(to: Person, { title, body, data = {} }: Push): void {
    const message = { fcmMessageId: crypto.randomUUID(), notification: { title, body }, data }
    for (const { person, token } of this.devices) {
      if (person !== to) continue
      const phone = this.phones.get(token)
      if (phone) phone.send(message)
      else this.late.set(token, [...(this.late.get(token) ?? []), message])
    }
  }
}
