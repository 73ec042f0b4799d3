/** The sale sheet from which this cash came went back unread: nobody has confirmed the balance since. */
export const isBalanceUnconfirmed = (held: {
  unconfirmedReason?: string | undefined
  unconfirmedSince?: string | undefined
}) => held.unconfirmedReason?.trim() === 'parcha_back_unread' && Boolean(held.unconfirmedSince?.trim())
