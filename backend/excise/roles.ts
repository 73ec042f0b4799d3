/** Who may change anything of what the state knows; everybody reads it. */
export const KEEPS_EXCISE = ['owner', 'admin', 'manager'] as const
