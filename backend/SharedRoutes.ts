import type { Result, Router } from 'hono/router'
import { TrieRouter } from 'hono/router/trie-router'

const places = new TrieRouter<number>()
let known = 0

/** Each world has handlers of its own, and all have the same addresses: to sort these costs more than a test's first calls. */
export class SharedRoutes<Handler> implements Router<Handler> {
  readonly name = 'SharedRoutes'
  readonly #handlers: Handler[] = []

  add(method: string, path: string, handler: Handler): void {
    const place = this.#handlers.push(handler) - 1
    if (place < known) return
    places.add(method, path, place)
    known++
  }

  match(method: string, path: string): Result<Handler> {
    const [found] = places.match(method, path) as [[number, Record<string, string>][]]
    return [found.map(([place, params]) => [this.#handlers[place]!, params])]
  }
}
