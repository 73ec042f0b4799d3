import { SDUIIconUtils } from '#unopened/kit/SDUIIconUtils.ts'

interface Props {
  /** As the server names it; a circle for one that nobody knows. */
  name: string
  size?: number
}

export const NodeIcon = ({ name, size = 24 }: Props) => {
  const Icon = SDUIIconUtils.iconOf(name)
  return <Icon width={size} />
}
