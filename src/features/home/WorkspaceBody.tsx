import { observer } from 'mobx-react-lite'
import { NoShops } from './NoShops.tsx'
import { slots } from './slots.ts'
import { useHome } from './useHome.ts'
import { STOCK, TODAY } from './workspaces.ts'

/** Today, Stock or Accounts of the shops in view. */
export default observer(function WorkspaceBody() {
  const { home, actions } = useHome()
  const { workspace, role, shops, shopsKnown, scopeShop, singleShop } = home
  if (!shopsKnown || !singleShop) return <NoShops />
  const { Today, Stock, Accounts, SalesmanAccounts } = slots
  if (workspace === TODAY) {
    return <Today shops={scopeShop ? [scopeShop] : shops} openAccounts={actions.openAccounts} />
  }
  // Another shop is another page: nothing typed for one may end up with the other.
  if (workspace === STOCK) {
    return <Stock key={singleShop.id} role={role} shop={singleShop} viewOnly={!home.runsTheShop} />
  }
  if (role === 'salesman') return <SalesmanAccounts key={singleShop.id} shop={singleShop} />
  // Whoever has one shop has nothing to choose.
  const shop = shops.length === 1 ? singleShop : scopeShop
  return <Accounts key={shop?.id} role={role} shop={shop} />
})
