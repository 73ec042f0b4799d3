import type { FunctionComponent } from 'react'
import { definePiece } from '#kit/stack/definePiece.tsx'

export interface DepositFormProps {
  readonly shopId: string
  /** It is sent: the sheet closes, and both lists load anew. */
  readonly onSuccess: () => unknown
}

interface DepositSlots {
  /** Takes counted cash to the bank, inside a sheet that has its title. Without it nothing there offers a new deposit. */
  SubmitCashForm: FunctionComponent<DepositFormProps> | undefined
}

export const depositSlots: DepositSlots = {
  SubmitCashForm: definePiece<DepositFormProps>(() => import(`./SubmitCashFormWidget.tsx`)),
}
