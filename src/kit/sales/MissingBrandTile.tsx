import { Tag } from '../controls/Tag.tsx'
import { PlusIcon } from '../icons.ts'
import { Card } from '../layout/Card.tsx'
import { IconBox } from '../layout/IconBox.tsx'
import { Row } from '../layout/Row.tsx'

interface Props {
  /** So many were added since the page was opened. */
  added: number
  onTap: () => unknown
}

/** Below the rows of a read sale: what the reading has missed. */
export const MissingBrandTile = ({ added, onTap }: Props) => (
  <Card look="older" pad={14} radius={12} line="var(--green-deep)" testId="add-missing-brand" onTap={onTap}>
    <Row
      inCard
      lead={<IconBox icon={<PlusIcon aria-hidden="true" />} tone="var(--green-deep)" fill="var(--good-fill)" />}
      title="Add a missing brand"
      sub="Sold something not listed above? Add it here."
      trail={added > 0 && <Tag tone="good" label={`${added} added`} />}
    />
  </Card>
)
