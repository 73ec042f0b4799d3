/*
 * Shows each kind of avatar with a Latin name, a Devanagari one and none, where the picture stands
 * without initials.
 */
import { type V2AvatarKind, V2ChatAvatar } from './V2ChatAvatar.tsx'

/**
 * The type doesn't demand completeness: a new kind appears here only once it is listed.
 */
const KINDS: readonly V2AvatarKind[] = ['shop', 'team', 'bank', 'cash', 'accounts', 'custom', 'person']

export default function AvatarsGallery() {
  return (
    <div style={{ display: 'grid', gap: 12, padding: 16 }}>
      {['Balaji Wines', 'किरण गौड़ा', ''].map((name) => (
        <div key={name} style={{ display: 'flex', flexWrap: 'wrap', gap: 8 }}>
          {name || 'Without a name'}
          {KINDS.map((kind, index) => (
            <V2ChatAvatar key={kind} seed={`${index}`} name={name} kind={kind} size={44} />
          ))}
        </div>
      ))}
    </div>
  )
}
