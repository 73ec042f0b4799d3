import type { Bench } from '../Bench.ts'

const SLOWED = 4

/** A long page as the server may describe one. */
export default async function serverScreens(bench: Bench): Promise<void> {
  const phone = await bench.newPhone()
  await phone.signIn('9000000003')
  await phone.slowDown(SLOWED)
  const value = Math.round(await bench.piece<number>(phone, 'serverScreen'))
  bench.figure({ what: 'A page of 300 pieces, from its description', value, unit: 'ms', atMost: 100, slowed: SLOWED })
}
