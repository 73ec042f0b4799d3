import type { World } from './World.ts'

interface Answer {
  readonly status: number
  // biome-ignore lint/suspicious/noExplicitAny: a test looks into answers of every shape
  readonly json: any
}

interface TestPhone {
  /** `call('POST /api/shops', { name: 'New' })` */
  call(what: string, json?: unknown): Promise<Answer>
  /** The phone service's proof that a number is one's own. */
  prove(phone: string): Promise<string>
  /** Later calls are those of this person. */
  signIn(phone: string): Promise<Answer>
  token: string | undefined
}

/** A phone without an app, for tests of what the server answers. */
export function testPhone(world: World, deviceId = 'dev_1_1'): TestPhone {
  const phone: TestPhone = {
    token: undefined,
    call: async (what, json) => {
      const [method, path] = what.split(' ')
      const headers = phone.token ? { Authorization: `Bearer ${phone.token}` } : undefined
      const isEntry = typeof json === 'object' && !path!.startsWith('/standin/')
      const body =
        json === undefined ? null : JSON.stringify(isEntry ? { client_request_id: crypto.randomUUID(), ...json } : json)
      const answer = await world.fetch(new Request(`http://localhost${path}`, { method, headers, body }))
      const text = await answer.text()
      return { status: answer.status, json: text === '' ? undefined : JSON.parse(text) }
    },
    prove: async (number) => {
      const sent = await phone.call('POST /standin/phone/send', { phone: `+91${number}` })
      const { code } = (await phone.call(`GET /standin/code?phone=${number}`)).json
      const { verification_id } = sent.json
      return (await phone.call('POST /standin/phone/check', { verification_id, code })).json.id_token
    },
    signIn: async (number) => {
      const proof = { firebase_id_token: await phone.prove(number), device_id: deviceId }
      const answer = await phone.call('POST /api/auth/verify-firebase-token', proof)
      phone.token = answer.json.data?.token
      return answer
    },
  }
  return phone
}
