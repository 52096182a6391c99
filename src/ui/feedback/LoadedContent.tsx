import type { ReactNode } from 'react'
import type { Loaded } from '../../core/useLoaded'
import { LoadError } from './LoadError'
import { Skeleton } from './Skeleton'

interface LoadedContentProps<Content> {
  of: Loaded<Content>
  /** Keeps the place of what will come. */
  skeleton?: ReactNode
  /** For what stands here instead. */
  className?: string
  children: (content: Content) => ReactNode
}

/** What has been loaded, or how its loading goes. After a failed reload the error stands above what was there before. */
export function LoadedContent<Content>({ of: loaded, className, skeleton = <Skeleton rows={5} className={className} />, children }: LoadedContentProps<Content>) {
  const { data, loading, error, reload } = loaded
  return (
    <>
      {error && (
        <LoadError onRetry={reload} className={className}>
          {error}
        </LoadError>
      )}
      {loading && skeleton}
      {data !== null && children(data)}
    </>
  )
}
