import { BankAccounts } from '../banks/BankAccounts.ts'
import { CashBook, type CashEntry } from '../cash/CashBook.ts'
import type { World } from '../World.ts'
import { type DailySale, paidOf } from './DailySales.ts'

/** Its cash is with whoever has written the sheet, its UPI at the bank. Once, however often its day is settled. */
export function settleSheet(world: World, sheet: DailySale, about: CashEntry['about']): void {
  world.get(CashBook).settle(sheet, about)
  const { upi: amount } = paidOf(sheet)
  const paid = { type: 'deposit', amount, description: 'UPI', about: { type: 'daily_sales', id: sheet.id } }
  if (amount) world.get(BankAccounts).settle(sheet.tenantId, paid)
}

/** It is no sale any more, or another one. false: its day wasn't settled. */
export function takeBackMoney(world: World, sheet: DailySale): boolean {
  const [cash, upi] = [world.get(CashBook).takeBack(sheet), world.get(BankAccounts).takeBack(sheet.id)]
  return cash || upi
}
