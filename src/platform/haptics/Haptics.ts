/** At most one pulse in 50 ms, all kinds together. */
export interface Haptics {
  light(): void
  medium(): void
  heavy(): void
  selection(): void
}
