import { demoId } from '../demo.ts'
import { BALAJI } from '../people/tenants.ts'

export interface BankAccount {
  readonly id: string
  readonly tenantId: string
  isActive: boolean
  deletedAt: Date | undefined
}

export class BankAccounts {
  readonly all: BankAccount[] = ['Main account', 'Cash credit'].map((name) => ({
    id: demoId(`${name} of ${BALAJI.name}`),
    tenantId: BALAJI.id,
    isActive: true,
    deletedAt: undefined,
  }))
}
