import type { ApiResponse } from '../../records/api'

/** The part of a reply that tells how a request has ended, or several that were sent as one. */
export type Reply<Content> = Pick<ApiResponse<Content>, 'Errors' | 'Content'>

export interface Outcome<Content> {
  /** Null after a failure, and where the reply carries nothing. */
  content: Content | null
  /** What to tell the user; "" after a success. */
  error: string
}

/** How a request ended: a refusal speaks in the back end's words, a lost connection in the screen's own. */
export async function outcomeOf<Content>(request: Promise<Reply<Content>>, fallback: string): Promise<Outcome<Content>> {
  try {
    const { Errors, Content } = await request
    if (Errors?.length) return { content: null, error: Errors.filter(Boolean).join(', ') || fallback }
    return { content: Content ?? null, error: '' }
  } catch {
    return { content: null, error: fallback }
  }
}
