import type { ApiResponse } from '../../records/api'

export interface Outcome<Content> {
  /** Null after a failure, and where the reply carries nothing. */
  content: Content | null
  /** What to tell the user; "" after a success. */
  error: string
}

/** How a request ended: a refusal speaks in the back end's words, a lost connection in the screen's own. */
export async function outcomeOf<Content>(request: Promise<ApiResponse<Content>>, fallback: string): Promise<Outcome<Content>> {
  try {
    const { Errors, Content } = await request
    if (Errors?.length) return { content: null, error: Errors.filter(Boolean).join(', ') || fallback }
    return { content: Content ?? null, error: '' }
  } catch {
    return { content: null, error: fallback }
  }
}
