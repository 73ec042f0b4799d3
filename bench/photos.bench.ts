/*
 * Works on a large photo several times on one phone, one round after the other, and reports the
 * median of each step. The rounds are kept whole, and each figure then picks its own time out of
 * all of them.
 */
import { type Bench, median } from './Bench.ts'
import type { PhotoTimes } from './pieces/workOnPhoto.ts'

const ROUNDS = 5

export default async function photos(bench: Bench): Promise<void> {
  const phone = await bench.newPhone()
  const rounds: PhotoTimes[] = []
  for (let round = 0; round < ROUNDS; round++) rounds.push(await bench.piece<PhotoTimes>(phone, 'workOnPhoto'))
  // The median is taken for each step alone, so two figures can stem from different rounds.
  // Without `atMost` the spread adds nothing, and the figure has no such field.
  const figure = (what: string, of: keyof PhotoTimes, atMost?: number) =>
    bench.figure({
      what,
      value: Math.round(median(rounds.map((round) => round[of]))),
      unit: 'ms',
      ...(atMost && { atMost }),
    })
  figure('A photo of 12 megapixels: how clear it is', 'measured', 500)
  figure('… measured for the tray, on every pixel', 'measuredForTray', 500)
  figure('… made ready for the chat', 'readyForChat', 500)
  figure('… made ready as a paper', 'readyAsPaper')
  figure('… its print read on the phone', 'read')
  figure('… five of them made ready to be read as a sale', 'readyForReading')
  figure('… the page blocked meanwhile, at most', 'blocked', 50)
}
