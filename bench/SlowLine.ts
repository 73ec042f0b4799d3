import { type AddressInfo, connect, createServer, type Server, type Socket } from 'node:net'

/** What a network carries in one piece. Calls that run side by side take turns with them. */
const PACKET_BYTES = 1400
/** As much as a server has under way on one connection before it waits. */
const MOST_PACKETS = 45

interface Speed {
  readonly bitsPerSecond: number
  /** From a request to the first of its answer. */
  readonly roundTripMs: number
}

/**
 * A line to the server that is as slow for everything: the page, its workers, and its service worker, which the
 * browser's own brake lets pass.
 */
export class SlowLine {
  readonly url: string
  private readonly server: Server
  private readonly ends: Set<Socket>

  private constructor(server: Server, ends: Set<Socket>) {
    this.url = `http://localhost:${(server.address() as AddressInfo).port}`
    this.server = server
    this.ends = ends
  }

  static async to(serverUrl: string, speed: Speed): Promise<SlowLine> {
    const there = new Direction(speed)
    const back = new Direction(speed)
    const ends = new Set<Socket>()
    const server = createServer({ allowHalfOpen: true }, (phone) => {
      const far = connect({ port: Number(new URL(serverUrl).port), host: '127.0.0.1', allowHalfOpen: true })
      for (const [end, other] of [
        [phone, far],
        [far, phone],
      ] as const) {
        ends.add(end)
        end.on('close', () => ends.delete(end))
        end.on('error', () => other.destroy())
      }
      // A new connection is greeted and answered before it carries anything.
      there.carry(phone, far, speed.roundTripMs)
      back.carry(far, phone)
    })
    await new Promise<void>((listening) => server.listen(0, '127.0.0.1', listening))
    return new SlowLine(server, ends)
  }

  async end(): Promise<void> {
    for (const end of this.ends) end.destroy()
    await new Promise((closed) => this.server.close(closed))
  }
}

interface Connection {
  readonly from: Socket
  readonly to: Socket
  readonly packets: Buffer[]
  hasEnded: boolean
}

/** All that goes one way shares one width. */
class Direction {
  private readonly speed: Speed
  /** Those that have something to carry, in turn. */
  private readonly turns: Connection[] = []
  private isBusy = false

  constructor(speed: Speed) {
    this.speed = speed
  }

  carry(from: Socket, to: Socket, greetingMs = 0) {
    const connection: Connection = { from, to, packets: [], hasEnded: false }
    const begin = () => {
      from.on('data', (data) => {
        for (let at = 0; at < data.length; at += PACKET_BYTES)
          this.add(connection, data.subarray(at, at + PACKET_BYTES))
        if (connection.packets.length > MOST_PACKETS) from.pause()
      })
      from.on('end', () => {
        connection.hasEnded = true
        if (connection.packets.length === 0) this.arrive(() => to.end())
      })
    }
    if (greetingMs) setTimeout(begin, greetingMs)
    else begin()
  }

  private add(connection: Connection, packet: Buffer) {
    if (connection.packets.push(packet) === 1) this.turns.push(connection)
    this.next()
  }

  private next() {
    const connection = this.isBusy ? undefined : this.turns.shift()
    if (!connection) return
    const { from, to, packets } = connection
    const packet = packets[0]!
    this.isBusy = true
    setTimeout(
      () => {
        this.isBusy = false
        this.arrive(() => to.write(packet))
        packets.shift()
        if (packets.length > 0) this.turns.push(connection)
        else if (connection.hasEnded) this.arrive(() => to.end())
        if (packets.length < MOST_PACKETS) from.resume()
        this.next()
      },
      to.destroyed ? 0 : (packet.length * 8 * 1000) / this.speed.bitsPerSecond,
    )
  }

  private arrive = (what: () => void) => setTimeout(what, this.speed.roundTripMs / 2)
}
