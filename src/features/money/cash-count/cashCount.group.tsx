/*
 * Joins cash counting to a chat group: one GroupCount serves both the entry that opens the count
 * and the panel, so picking the entry sets the scope that the panel waits for.
 */
import { cashCountScope } from '#data/money/cash/count/CashCountScope.ts'
import type { JoinGroup } from '#features/chat/chat/screens.ts'
import { CalculatorIcon } from '#kit/icons.ts'
import { LoadedView } from '#kit/stack/LoadedView.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { countPanel, GroupCount } from './GroupCount.ts'

/** Counting the notes of a shop, in the groups that are told of it. */
export default ((group, app) => {
  const count = new GroupCount(app, group)
  return {
    source: () =>
      cashCountScope(app.session, group.group) && {
        id: 'cash_count',
        Icon: CalculatorIcon,
        label: app.get(Bhasha).configText('count.title'),
        onPick: count.open,
      },
    panel: () => {
      const { scope } = count
      // The same scope goes into the view that GroupCount.recorded() later compares by identity.
      return scope && { view: <LoadedView view={countPanel} props={{ count, scope }} />, leave: count.leave }
    },
  }
}) satisfies JoinGroup
