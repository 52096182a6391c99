import { Component, type ReactNode } from 'react'

interface CrashBoundaryProps {
  /** Takes the place of what couldn't be drawn. */
  fallback: ReactNode
  children: ReactNode
}

/** Without it, a fault in one screen takes the whole page away. React has no hook for this. */
export class CrashBoundary extends Component<CrashBoundaryProps> {
  state = { hasCrashed: false }

  static getDerivedStateFromError = () => ({ hasCrashed: true })

  render() {
    return this.state.hasCrashed ? this.props.fallback : this.props.children
  }
}
