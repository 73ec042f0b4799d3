const LABELS: Readonly<Record<string, string>> = {
  all: 'सब',
  pending: 'मंज़ूरी बाक़ी',
  approved: 'मंज़ूर',
  rejected: 'वापस भेजे',
  submitted: 'भेजे गए',
}

/** How the older sales screens call a status, in Hindi for everybody. */
export const hindiStatusLabel = (status: string): string => LABELS[status.toLowerCase()] ?? status
