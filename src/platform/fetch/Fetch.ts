/** A request to a server. `onSent` hears how many bytes have left. Rejects when no answer came. */
export type Fetch = (request: Request, onSent?: (bytes: number) => void) => Promise<Response>
