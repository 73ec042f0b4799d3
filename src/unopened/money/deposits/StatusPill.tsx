import { inkOf } from '#classic/kit/theme/tones.ts'
import { Tag } from '#kit/controls/Tag.tsx'
import { statusLook } from '#kit/theme/statusLook.ts'

/** The server's own word. What isn't decided, or nobody knows, waits. */
export function StatusPill({ status }: { status: string }) {
  const isDecided = ['approved', 'rejected'].includes(status.toLowerCase())
  const { ink, fill, icon: Icon } = statusLook('older', isDecided ? status : 'pending')
  return <Tag shape="pill" label={status.toUpperCase()} icon={<Icon color={ink} />} ink={inkOf(ink)} fill={fill} />
}
