import type { IsoDay } from '#core/time/businessDay.ts'
import { fullName, People, type Person } from '../people/People.ts'
import { DailySales, paidOf } from '../sales/DailySales.ts'
import { rowOf, totalsOf } from '../sales/sheetLines.ts'
import type { World } from '../World.ts'

/** A sheet as it was when the world began: the chat's story is written only when somebody reads it. */
export interface ToldSheet {
  readonly day: IsoDay
  readonly person: Person
  readonly status: string
  readonly amount: number
  readonly cash: number
  readonly upi: number
  readonly items: number
  /** As they stand on its pages. */
  readonly rows: readonly (readonly string[])[]
  readonly bottles: number
  readonly toLookAt: number
  readonly sentBack: { readonly reason: string; readonly by: string } | undefined
  /** It was corrected after that, and waits. */
  readonly hasComeAgain: boolean
}

export const toldSheets = (world: World, shopId: string): readonly ToldSheet[] =>
  world
    .get(DailySales)
    .all.filter((sheet) => sheet.shopId === shopId)
    .map((sheet) => ({
      day: sheet.day,
      person: world.get(People).withId(sheet.createdById)!,
      status: sheet.status,
      amount: sheet.amount,
      ...paidOf(sheet),
      items: sheet.lines.length,
      rows: sheet.lines.map((line) => rowOf(line)),
      bottles: totalsOf(sheet.lines).qty,
      toLookAt: sheet.lines.filter(({ doubt, reviewedAt }) => doubt && !reviewedAt).length,
      sentBack: sheet.rejection
        ? { reason: sheet.rejection.reason, by: sheet.rejection.by }
        : sheet.resubmission && { reason: 'Galat din', by: fullName(world.get(People).known('9000000003')) },
      hasComeAgain: sheet.resubmission !== undefined,
    }))
