import type { JoinGroup } from '#features/chat/chat/screens.ts'
import { definePiece } from '#kit/stack/definePiece.tsx'
import type { OpsButtonProps } from './OpsReviewButton.tsx'

const OpsReviewButton = definePiece<OpsButtonProps>(() => import(`./OpsReviewButton.tsx`))

/** What the desk asks about the work, in the groups where it reviews. */
export default ((open) => ({
  button: {
    at: -1,
    draw: () => {
      const { kind, operationalProfile } = open.group
      return operationalProfile === 'ops_review' && kind !== 'dm' && <OpsReviewButton group={open} />
    },
  },
})) satisfies JoinGroup
