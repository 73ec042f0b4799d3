/*
 * Shows the rows of an older sheet once it has loaded, and wires their actions to the calls in
 * answers.ts. What the viewer may do is decided by the props: without mayCount the rows get no way
 * to send a count, and mayDecide is passed on for approving.
 */
import { observer } from 'mobx-react-lite'
import type { CheckedSheet } from '#data/sales/sale-sheets/CheckedSheet.ts'
import { LoadView } from '#kit/layout/LoadView.tsx'
import { useApp } from '#l10n/useApp.ts'
import { type ApprovalQuestion, approveOlderSheet, sendOlderCount } from './answers.ts'
import ParchaPanktiyan from './ParchaPanktiyan.tsx'

export interface OlderSheetRowsProps {
  sheet: CheckedSheet
  question: ApprovalQuestion
  /** Whoever looks may say how many bottles a row is. */
  mayCount: boolean
  /** He may approve it now, and send it back. */
  mayDecide: boolean
  onSendBack?: (() => unknown) | undefined
  onApproved: () => unknown
}

export default observer(function OlderSheetRows({ sheet, question, mayCount, ...props }: OlderSheetRowsProps) {
  const app = useApp()
  const approve = async () => {
    // The caller is told of an approval that was saved. After any other outcome the sheet stays
    // open as it is.
    if ((await approveOlderSheet(app, sheet, question)) === 'saved') props.onApproved()
  }
  return (
    <LoadView of={sheet.load}>
      {() => (
        <ParchaPanktiyan
          sheet={sheet}
          gintiBhejo={mayCount ? (row, quantity) => sendOlderCount(app, sheet, row, quantity) : undefined}
          manzoorKaro={approve}
          karSakta={props.mayDecide}
          wapasBhejo={props.onSendBack}
        />
      )}
    </LoadView>
  )
})
