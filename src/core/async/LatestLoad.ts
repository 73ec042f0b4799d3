/**
 * Tells after a wait whether its result is still wanted. One of these for each thing that is loaded: whatever starts
 * later, for another shop too, makes the earlier load old.
 */
export class LatestLoad {
  private readonly session: { readonly generation: number }
  private readonly isShown: () => boolean
  private newest = 0

  constructor(session: { readonly generation: number }, isShown: () => boolean = () => true) {
    this.session = session
    this.isShown = isShown
  }

  /** Ask the answer after every `await`: false when a newer load, another session or a closed screen came meanwhile. */
  start(): () => boolean {
    this.newest += 1
    const load = this.newest
    const { generation } = this.session
    return () => load === this.newest && generation === this.session.generation && this.isShown()
  }

  /** Whatever is under way is no longer wanted. */
  drop(): void {
    this.newest += 1
  }
}
