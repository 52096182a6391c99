import type { ComponentType } from 'react'

/** What Markdown can't say: a text names the block in a paragraph of its own. */
export const blocks: Record<string, ComponentType> = {}
