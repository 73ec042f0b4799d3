import { type Bench, median } from './Bench.ts'

const OPENINGS = 9

export default async function messages(bench: Bench): Promise<void> {
  const phone = await bench.newPhone()
  await phone.signIn('9000000001')

  for (const slowed of [1, 6]) {
    await phone.slowDown(slowed)
    const times: number[] = []
    for (let opening = 0; opening < OPENINGS; opening++) times.push(await bench.piece<number>(phone, 'openGroup'))
    const value = Math.round(median(times))
    bench.figure({
      what: 'A group of 10,000 messages, from disk to its list',
      value,
      unit: 'ms',
      atMost: slowed > 1 ? 100 : 20,
      slowed,
    })
  }
  await phone.slowDown(1)
  const applied = median(await bench.piece<number[]>(phone, 'applyMessage'))
  const what = 'A new message with 10,000 held, to the list'
  // Kept to a tenth of a millisecond: 3.46 becomes 34.6, then 35, then 3.5.
  bench.figure({ what, value: Math.round(applied * 10) / 10, unit: 'ms', atMost: 16 })

  for (const hasReload of [false, true]) {
    // Texts of an earlier round may still lie on the server. With 100 there before, the slice from
    // 100 on leaves this round's own.
    const before = (await queued(bench)).length
    await bench.piece(phone, 'queueTexts')
    const half = hasReload ? await bench.piece<number>(phone, 'deliverHalf') : 0
    const rest = await bench.piece<number>(phone, 'deliverAll')
    const arrived = (await queued(bench)).slice(before)
    const isWhole = arrived.length === 100 && arrived.every((body, index) => body === `Queued ${index}`)
    if (!isWhole) throw new Error(`Of 100 texts ${arrived.length} came, or in another order`)
    // With a reload this is the sum of two waits, and the time between the two pieces is left out.
    const value = Math.round(half + rest)
    const name = `100 queued texts delivered${hasReload ? ', with a reload in the middle' : ''}`
    bench.figure({ what: name, value, unit: 'ms', atMost: 2000 })
  }
}

async function queued({ standIn }: Bench): Promise<string[]> {
  const { chat } = await standIn.call('GET /standin/world')
  const bodies = chat.flatMap(({ messages }: { messages: { body: string }[] }) => messages.map(({ body }) => body))
  return bodies.filter((body: string) => body.startsWith('Queued '))
}
