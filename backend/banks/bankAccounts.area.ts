import { done } from '../answers.ts'
import { area } from '../area.ts'
import { type BankAccount, BankAccounts } from './BankAccounts.ts'

export default area((api, world) => {
  const accounts = world.get(BankAccounts)
  api.get('/api/finance/bank-accounts', (c) => {
    const { tenantId } = world.who(c)
    const isWanted = (account: BankAccount) => account.isActive || c.req.query('is_active') !== 'true'
    return done({ bank_accounts: accounts.all.filter((one) => one.tenantId === tenantId && isWanted(one)).map(toJson) })
  })
})

const toJson = ({ id, isActive, deletedAt }: BankAccount) => ({
  id,
  is_active: isActive,
  deleted_at: deletedAt?.toISOString() ?? null,
})
