import type { App } from '#core/App.ts'
import type { VendorTransaction } from '#data/suppliers/VendorTransaction.ts'
import { askWhetherAnother } from '#kit/another/askWhetherAnother.ts'

/** A colleague has written down an equal one: only the user knows whether it is his. undefined: he hasn't said. */
export const isAnotherPayment = (app: App, { id, amount, createdByName, createdAt: at }: VendorTransaction) =>
  askWhetherAnother(app, { kind: 'payment', id, amount, details: [createdByName], at })
