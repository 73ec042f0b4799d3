import type { Server } from 'node:http'
import type { AddressInfo } from 'node:net'
import { createAdaptorServer, type HttpBindings } from '@hono/node-server'
import { serveStatic } from '@hono/node-server/serve-static'
import { RESPONSE_ALREADY_SENT } from '@hono/node-server/utils/response'
import { Hono } from 'hono'
import { WebSocketServer } from 'ws'
import { standInKey } from '../tools/standInKey.mjs'
import { samplePage } from './app/samplePage.ts'
import { LineLost, World } from './World.ts'

export interface Served {
  readonly world: World
  readonly port: number
  readonly url: string
  /** Stops at once, open connections included. */
  close(): Promise<void>
}

interface ServeOptions {
  /** One that already lives. Without it a new one is made from what follows. */
  world?: World
  /** 0 takes a free one. */
  port?: number
  /** The built app. Without it only calls are answered. */
  folder?: string
  print?: (line: string) => void
  /** Where people open the app, when that isn't here. */
  shownUrl?: string
}

/** Serves a world, and the app with it, on the loopback address only. */
export async function serveWorld({ port = 0, folder, print, ...given }: ServeOptions = {}): Promise<Served> {
  const pages = createAdaptorServer({ fetch: () => samplePage(given.shownUrl ?? url), overrideGlobalObjects: false })
  const pagesUrl = await listen(pages as Server, Number(new URL(given.world?.pagesUrl ?? 'http://any').port))
  const options = {
    secretKey: standInKey().secret,
    pagesUrl,
    ...(folder && { files: builtApp(folder) }),
    ...(print && { print }),
  }
  const world = given.world ?? new World(options)
  const server = createAdaptorServer({
    overrideGlobalObjects: false,
    fetch: async (request, env) => {
      try {
        return await world.fetch(request)
      } catch (error) {
        if (error instanceof LineLost) loseLine(env as HttpBindings)
        else if (!request.signal.aborted) throw error
        return RESPONSE_ALREADY_SENT
      }
    },
  }) as Server
  acceptSockets(server, world)
  const url = await listen(server, port)
  return {
    world,
    port: Number(new URL(url).port),
    url,
    close: async () => {
      world.closeSockets()
      await Promise.all([end(server), end(pages as Server)])
    },
  }
}

/** Answers the address. 0 takes a free port. */
async function listen(server: Server, port: number): Promise<string> {
  await new Promise<void>((listening, failed) => {
    server.once('error', failed)
    server.listen(port, '127.0.0.1', listening)
  })
  return `http://localhost:${(server.address() as AddressInfo).port}`
}

const end = (server: Server) =>
  new Promise<void>((closed) => {
    server.close(() => closed())
    server.closeAllConnections()
  })

/**
 * A browser sends a call again by itself when a used connection closes without an answer: the server would do the work
 * twice, and the page would never hear of a loss. An answer that can't be read isn't repeated.
 */
function loseLine({ incoming }: HttpBindings): void {
  incoming.socket.end('HTTP/1.1 200 OK\r\nContent-Length: 1\r\nContent-Length: 2\r\n\r\n')
}

function acceptSockets(server: Server, world: World): void {
  const upgrades = new WebSocketServer({ noServer: true })
  server.on('upgrade', (request, stream, head) => {
    const address = new URL(request.url ?? '/', `ws://${request.headers.host ?? 'localhost'}`)
    let line: import('ws').WebSocket | undefined
    const channel = world.sockets.open(address.href, {
      onOpen: () =>
        upgrades.handleUpgrade(request, stream, head, (opened) => {
          line = opened
          opened.on('message', (data, isBinary) =>
            channel.send(isBinary ? new Uint8Array(data as Buffer) : String(data)),
          )
          opened.on('close', () => channel.close())
          opened.on('error', () => channel.close())
        }),
      onMessage: (text) => line?.send(text),
      onClose: () => {
        if (line) line.terminate()
        else stream.end('HTTP/1.1 401 Unauthorized\r\nConnection: close\r\n\r\n')
      },
    })
    stream.on('error', () => channel.close())
  })
}

function builtApp(folder: string): (request: Request) => Response | Promise<Response> {
  const files = new Hono()
  // Names under /assets change with their content; everything else must be asked for again.
  files.use(async (c, next) => {
    await next()
    const isForever = c.res.ok && c.req.path.startsWith('/assets/')
    c.header('Cache-Control', isForever ? 'public, max-age=31536000, immutable' : 'no-cache')
    // Also with what isn't compressed: else a cache on the way gives that to everybody.
    c.header('Vary', 'Accept-Encoding')
  })
  // From a phone that hasn't kept the app yet: nobody there can take what it shares.
  files.post('/share-in', (c) => c.redirect('/', 303))
  files.use(serveStatic({ root: folder, precompressed: true }))
  // The app itself knows its pages. A missing file stays missing.
  files.get('*', (c, next) =>
    /\.\w+$/.test(c.req.path)
      ? next()
      : serveStatic({ root: folder, path: 'index.html', precompressed: true })(c, next),
  )
  return (request) => files.fetch(request)
}
