import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import {
  getProductChanges,
  type ProductChangeRequest,
  productChangeDecision,
} from '#classic/data/stock/stock/ProductChangeRequest.ts'
import { ApproveOrReject } from '#classic/kit/forms/ApproveOrReject.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import { Load } from '#core/async/Load.ts'
import { formatWholeRupees } from '#core/money/rupees.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { IconButton } from '#kit/controls/IconButton.tsx'
import { ForwardIcon, RefreshIcon } from '#kit/icons.ts'
import { Card } from '#kit/layout/Card.tsx'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { Page } from '#kit/layout/Page.tsx'
import { CustomAppBar } from '#kit/layout/TopBar.tsx'
import { useLoad } from '#kit/layout/useLoad.ts'
import { askReason } from '#kit/stack/askReason.tsx'
import type { ScreenProps } from '#kit/stack/Door.ts'
import { StillRows } from '#kit/touch/StillRows.tsx'
import { useApp } from '#l10n/useApp.ts'
import styles from './stockChanges.module.css'

export default observer(function ProductChangeApproval({ close }: ScreenProps<object>) {
  const requests = useLoad((app) => new Load(app, () => getProductChanges(app.get(ApiClient))), [])
  const remove = (decided: string) => {
    requests.change((now) => now.filter(({ id }) => id !== decided))
    // The server lists so many at once: after the last of these, others may still wait.
    if (requests.value?.length === 0) void requests.load()
  }
  const refresh = (
    <IconButton
      label="Refresh"
      icon={<RefreshIcon width={24} height={24} aria-hidden="true" />}
      testId="product-changes-refresh"
      onTap={requests.load}
    />
  )
  return (
    <Page
      look="older"
      pad="12px 16px 24px"
      top={<CustomAppBar title="Pending Product Changes" onBack={() => close()} actions={refresh} />}
      onRefresh={requests.load}
    >
      <LoadView of={requests} empty="No pending MRP changes." failed="Failed to load" saysWhy retry="Retry">
        {(all) => (
          <div className={styles.cards}>
            <StillRows ids={all.map(({ id }) => id)}>
              {all.map((request) => (
                <ChangeCard key={request.id} request={request} onDecided={() => remove(request.id)} />
              ))}
            </StillRows>
          </div>
        )}
      </LoadView>
    </Page>
  )
})

const mrpText = (mrp: number | undefined): string => (mrp === undefined ? '-' : formatWholeRupees(mrp))

interface Props {
  request: ProductChangeRequest
  onDecided: () => void
}

function ChangeCard({ request, onDecided }: Props) {
  const { id, productName, size, currentMrp, proposedMrp, proposedName, requestedByName } = request
  const app = useApp()
  const [decision] = useState(() => productChangeDecision(app, id))
  const [typed, setTyped] = useState('')
  const decide = async (end: 'approved' | 'rejected', reason?: string) => {
    const decided = await decision.decide(end, reason)
    if (!decided) return
    SnackbarHelper.showSuccess(
      decided === 'rejected' ? 'Rejected.' : `Approved — ${proposedName ? 'name' : 'MRP'} updated.`,
    )
    onDecided()
  }
  const reject = async () => {
    const reason = await askReason({
      title: proposedName ? 'Reject name change' : 'Reject MRP change',
      label: 'Reason for rejection',
      typed,
      required: true,
      yes: 'Reject',
      no: 'Cancel',
      danger: true,
      fieldTestId: 'product-change-reason',
      yesTestId: 'product-change-reject-yes',
    })
    if (!reason) return
    setTyped(reason)
    await decide('rejected', reason)
  }
  return (
    <Card testId={`product-change-${id}`}>
      <div className={styles.card}>
        <div className={styles.head}>
          <h2>{productName || 'Product'}</h2>
          {size && <span className={styles.soft}>{size}</span>}
        </div>
        <p className={styles.price}>
          {proposedName ? 'Name' : 'MRP'} <s>{proposedName ? productName : mrpText(currentMrp)}</s>
          <ForwardIcon width={18} height={18} aria-hidden="true" />
          <b>{proposedName ?? mrpText(proposedMrp)}</b>
        </p>
        <p className={styles.soft}>Requested by {requestedByName || 'staff'}</p>
        <ApproveOrReject
          of={decision.saving}
          testId={`product-change-${id}`}
          onApprove={() => decide('approved')}
          onReject={reject}
        />
      </div>
    </Card>
  )
}
