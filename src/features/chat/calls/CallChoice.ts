/*
 * What the call picker answers: the person chosen, and whether with video.
 */
import type { Peer } from '#data/chat/calls/callRecords.ts'

export interface CallChoice extends Peer {
  readonly video: boolean
}
