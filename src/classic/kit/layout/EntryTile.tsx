import type { ComponentType, ReactNode, SVGProps } from 'react'
import { IconBox } from '#classic/kit/layout/IconBox.tsx'
import { Card } from '#kit/layout/Card.tsx'
import { Row } from '#kit/layout/Row.tsx'

interface Props {
  Icon: ComponentType<SVGProps<SVGSVGElement>>
  title: string
  sub: ReactNode
  testId: string
  onTap: () => unknown
}

/** A place to go to, in an older menu. */
export const EntryTile = ({ Icon, title, sub, testId, onTap }: Props) => (
  <Card pad={12} radius={14} testId={testId} onTap={onTap}>
    <Row
      inCard
      chevron
      lead={<IconBox icon={<Icon width={20} />} tone="var(--accent)" fill="var(--accent-wash)" />}
      title={title}
      sub={sub}
    />
  </Card>
)
