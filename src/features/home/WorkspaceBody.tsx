import { observer } from 'mobx-react-lite'
import { StateView } from '#kit/layout/StateView.tsx'
import { useTexts } from '#l10n/useTexts.ts'
import { NoShops } from './NoShops.tsx'
import { slots } from './slots.ts'
import { homeTexts } from './texts/index.ts'
import { useHome } from './useHome.ts'
import { useWorkspaceNames, workspaceIcons } from './workspaceLook.ts'
import { ACCOUNTS, STOCK, TODAY } from './workspaces.ts'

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
  if (workspace === STOCK && Stock) {
    return <Stock key={singleShop.id} role={role} shop={singleShop} viewOnly={!home.runsTheShop} />
  }
  if (workspace === ACCOUNTS && role === 'salesman') {
    return SalesmanAccounts ? <SalesmanAccounts key={singleShop.id} shop={singleShop} /> : <Coming />
  }
  if (workspace === ACCOUNTS && Accounts) return <Accounts key={scopeShop?.id} role={role} shop={scopeShop} />
  return <Coming />
})

const Coming = observer(function Coming() {
  const { workspace } = useHome().home
  const name = useWorkspaceNames()[workspace]
  const Icon = workspaceIcons[workspace]
  const t = useTexts(homeTexts)
  return <StateView look="v2" icon={<Icon width={48} height={48} />} text={t.workspaceIsComing(name)} />
})
