import { Component, type ReactNode } from 'react'

interface Props {
  /** What stands in place of the broken view; `again` tries it afresh. */
  fallback: (again: () => void) => ReactNode
  children: ReactNode
}

/** A fault in one view leaves the rest of the app standing. */
export class CatchFaults extends Component<Props, { broken: boolean }> {
  override state = { broken: false }

  static getDerivedStateFromError = () => ({ broken: true })

  again = () => this.setState({ broken: false })

  override render() {
    return this.state.broken ? this.props.fallback(this.again) : this.props.children
  }
}
