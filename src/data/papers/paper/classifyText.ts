/*
 * Weighs a paper's printed words against three lists of markers and names the kind that scores
 * highest. The text is first brought into one form, then scored list by list, and nothing is kept
 * between calls. A clear winner gives its kind, hardly any text gives a photo, and the rest stays
 * unrecognised.
 */
import type { KaagazKism, KaagazPehchan } from './KaagazPehchan.ts'

/**
 * Without the g flag, as exec would otherwise remember its place from one text to the next.
 */
type Marker = readonly [pattern: RegExp, weight: number]

const SALE_SHEET: readonly Marker[] = [
  [/SALES?\s*RECEIPT/, 3],
  [/DAILY\s*SALE/, 3],
  [/SALE\s*SHEET/, 3],
  [/SALE\s*REGISTER/, 3],
  [/\bOPENING\b/, 1],
  [/\bRECEI(PT|VED)\b/, 1],
  [/\bCLOSING\b/, 1],
  [/\bSALE\b/, 1],
  [/\bTOTAL\b/, 1],
  [/\bBRAND\b/, 1],
  [/\b(MRP|RATE)\b/, 1],
  [/\bAMOUNT\b/, 1],
  [/\b(QTY|BOTTLES?)\b/, 1],
]

const INVOICE: readonly Marker[] = [
  [/TAX\s*INVOICE/, 3],
  [/\bINVOICE\b/, 3],
  [/\bBILL\s*TO\b/, 3],
  [/\bGSTIN?\b/, 1],
  [/\bHSN\b/, 1],
  [/\b[CSI]GST\b/, 1],
  [/\bTAXABLE\b/, 1],
  [/\bSHIP\s*TO\b/, 1],
  [/INVOICE\s*(NO|NUMBER|DATE)/, 1],
  [/\bSUPPLIER\b/, 1],
]

const GATE_PASS: readonly Marker[] = [
  [/GATE\s*PASS/, 3],
  [/\bFL[\s-]?36\b/, 3],
  [/TRANSPORT\s*PASS/, 3],
  [/\bINDENT\b/, 3],
  [/\bPERMIT\b/, 3],
  [/\bDISPATCH(ED)?\b/, 1],
  [/\bEXCISE\b/, 1],
  [/\bVEHICLE\b/, 1],
  [/\bCASES\b/, 1],
  [/\bLICENSEE\b/, 1],
  [/\bWAREHOUSE\b/, 1],
  [/\bDEPOT\b/, 1],
]

const SURE = 6
/** Fewer lines, and no word that a paper would have: somebody photographed something else. */
const LEAST_LINES = 5

/** Guesses the kind of a paper by its printed words. In doubt it isn't recognised. */
export function classifyText(text: string): KaagazPehchan {
  const kept = text
    .split('\n')
    .map((line) => line.trim())
    .filter(Boolean)
  // Joined by line breaks, which \s* also spans: GATE printed above PASS is still found.
  const words = kept
    .join('\n')
    .toUpperCase()
    .replace(/[.·:]+/g, ' ')
  const hits: string[] = []
  // A marker counts once, however often it is printed. Overlapping ones add up: TAX INVOICE gives
  // 3, its INVOICE another 3, and that is already SURE.
  const score = (markers: readonly Marker[]) => {
    let sum = 0
    for (const [pattern, weight] of markers) {
      const [hit] = pattern.exec(words) ?? []
      if (hit === undefined) continue
      hits.push(hit.replace(/\s+/g, ' '))
      sum += weight
    }
    return sum
  }
  const scores: [kind: KaagazKism, score: number][] = [
    ['saleSheet', score(SALE_SHEET)],
    ['invoice', score(INVOICE)],
    ['gatePass', score(GATE_PASS)],
  ]
  const [best, second] = scores.sort(([, a], [, b]) => b - a) as [[KaagazKism, number], [KaagazKism, number]]
  // A tie has no winner: 7 against 7 ends as anjaan.
  if (best[1] >= SURE && best[1] > second[1]) return { kind: best[0], lines: kept.length, hits }
  // A photo makes kindOf in PaperReader look again, at the turned page.
  const isPhoto = best[1] === 0 && kept.length < LEAST_LINES
  return { kind: isPhoto ? 'photo' : 'anjaan', lines: kept.length, hits: isPhoto ? [] : hits }
}
