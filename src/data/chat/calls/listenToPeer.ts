interface PeerListener {
  onCandidate(candidate: Pick<RTCIceCandidate, 'candidate' | 'sdpMid' | 'sdpMLineIndex'>): void
  onTrack(event: RTCTrackEvent): void
  onConnected(): void
  /** It may come back by itself. */
  onLost(): void
  onFailed(): void
}

/** What the connection between two phones tells, as long as somebody wants to know. */
export function listenToPeer(peer: RTCPeerConnection, isWanted: () => boolean, listener: PeerListener): void {
  peer.onicecandidate = ({ candidate: found }) => {
    // The browser ends the row with an empty one, which other phones take for a mistake.
    if (!isWanted() || !found?.candidate) return
    const { candidate, sdpMid, sdpMLineIndex } = found
    listener.onCandidate({ candidate, sdpMid, sdpMLineIndex })
  }
  peer.ontrack = (event) => isWanted() && listener.onTrack(event)
  const look = () => {
    const { connectionState: state, iceConnectionState } = peer
    if (!isWanted()) return
    if (state === 'failed' || state === 'closed') listener.onFailed()
    else if (state === 'disconnected') listener.onLost()
    else if (state === 'connected' || /^(connected|completed)$/.test(iceConnectionState)) listener.onConnected()
  }
  peer.onconnectionstatechange = look
  peer.oniceconnectionstatechange = look
}
