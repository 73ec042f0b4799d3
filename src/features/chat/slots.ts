/** What other work puts into a group's screen, in one line each. What is missing takes no room and shows no control. */
// biome-ignore lint/suspicious/noEmptyInterface: filled by the first that comes
export interface ChatSlots {}

export const slots: ChatSlots = {}
