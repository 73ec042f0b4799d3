/*
 * Works out the figures of an audit from what was typed and counted. The text of each cash field
 * becomes a number of pieces, the pieces a total, and the total a variance against the books;
 * stock is summed from its items. The last functions take a whole session, of which either part
 * may be missing, and tell how much it is off and whether that counts as a difference.
 */
import { NIGHT_NOTES } from '#core/money/notes.ts'
import { sumRupees } from '#core/money/rupees.ts'
import { typedCount } from '#core/text/typedCount.ts'
import type { AuditSession, CashAuditData, InventoryAuditData, InventoryAuditItem } from './AuditSession.ts'

export type Face = (typeof NIGHT_NOTES)[number]

/** There are notes of ₹10 and coins of ₹10: each has a field of its own. */
export const AUDIT_NOTES = NIGHT_NOTES.filter((face) => face >= 10)
export const AUDIT_COINS = NIGHT_NOTES.filter((face) => face <= 10)

export type CashField = `${'note' | 'coin'}-${Face}`
/** What stands in each field. */
type TypedCash = ReadonlyMap<CashField, string>

/**
 * Negative if something is short: 400 against 500 gives -100.
 */
export const difference = (actual: number, expected: number): number => sumRupees([actual, -expected])

/** A drawer is counted in whole rupees, and the books may hold paise: those alone are no difference. */
export const wholeRupees = (rupees: number): number =>
  Math.abs(rupees) < 1 ? 0 : Math.sign(rupees) * Math.round(Math.abs(rupees))

/**
 * Notes and coins of one face are added up: two notes and three coins of ₹10 give 5 under '10'.
 * Faces left blank are there with 0.
 */
export const denominationsOf = (typed: TypedCash): Readonly<Record<string, number>> =>
  Object.fromEntries(NIGHT_NOTES.map((face) => [face, pieces(typed, `note-${face}`) + pieces(typed, `coin-${face}`)]))

/**
 * A field that is missing or holds no readable count is worth no pieces, so every face can be
 * asked for both as note and as coin.
 */
const pieces = (typed: TypedCash, field: CashField): number => typedCount(typed.get(field) ?? '') ?? 0

/** In rupees. */
export const countedTotal = (denominations: Readonly<Record<string, number>>): number =>
  NIGHT_NOTES.reduce((sum, face) => sum + face * (denominations[face] ?? 0), 0)

export function cashFigures(expectedAmount: number, typed: TypedCash, notes: string): CashAuditData {
  // The total is taken from these same counts, so that amount and denominations can't disagree.
  const denominations = denominationsOf(typed)
  const actualAmount = countedTotal(denominations)
  return {
    expectedAmount,
    actualAmount,
    variance: difference(actualAmount, expectedAmount),
    denominations,
    notes: notes.trim() || undefined,
    isReconciled: false,
  }
}

/**
 * A product without a price adds nothing to the values, but is still counted as checked and, if it
 * is off, as a variance.
 */
export function stockFigures(items: readonly InventoryAuditItem[]): InventoryAuditData {
  const worth = (quantity: 'expectedQuantity' | 'actualQuantity') =>
    sumRupees(items.map((item) => item[quantity] * (item.unitPrice ?? 0)))
  return {
    itemsChecked: items.length,
    itemsWithVariance: items.filter(({ variance }) => variance !== 0).length,
    totalExpectedValue: worth('expectedQuantity'),
    totalActualValue: worth('actualQuantity'),
    items,
  }
}

/** In rupees: of the cash and of the bottles together. */
export function totalVariance({ cashAudit, inventoryAudit }: AuditSession): number {
  // Cash of -500 and stock worth 201 where 1 was expected give -500 + 201 - 1 = -300.
  const { totalActualValue = 0, totalExpectedValue = 0 } = inventoryAudit ?? {}
  return difference((cashAudit?.variance ?? 0) + totalActualValue, totalExpectedValue)
}

/**
 * Stock is judged by the products that are off and not by value, because a missing bottle without
 * a price would not show in rupees.
 */
export const hasDifference = ({ cashAudit, inventoryAudit }: AuditSession): boolean =>
  wholeRupees(cashAudit?.variance ?? 0) !== 0 || (inventoryAudit?.itemsWithVariance ?? 0) > 0
