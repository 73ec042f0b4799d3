/** The size of a bottle in millilitres, as somebody has typed it: "750 ML", "1L", "1.5 Ltr". 0 when it names no number. */
export function sizeMl(size: string): number {
  // A point counts only between digits: "1.5L" is no 15 litres.
  const number = Number(size.replace(/(?<!\d)\.|\.(?!\d)|[^\d.]/g, '')) || 0
  const isLitres = /l/i.test(size) && !/ml/i.test(size) && number < 100
  return Math.round(isLitres ? number * 1000 : number)
}
