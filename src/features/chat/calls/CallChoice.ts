import type { Peer } from '#data/calls/callRecords.ts'

export interface CallChoice extends Peer {
  readonly video: boolean
}
