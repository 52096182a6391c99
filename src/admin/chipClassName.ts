/** The look of a row in the two lists of a transfer view: what can be assigned, and what is. */
export function chipClassName(assigned: boolean, selected: boolean) {
  return `flex min-h-control w-full items-center gap-2 rounded-small border px-3 py-1 text-start ${colors(assigned, selected)}`
}

function colors(assigned: boolean, selected: boolean) {
  if (assigned) return selected ? 'border-accent-ink bg-accent-mid text-accent-ink' : 'border-accent-mid bg-accent-soft text-accent-ink'
  return selected ? 'border-accent bg-accent-soft text-accent-ink' : 'border-line bg-surface text-ink hover:border-faint'
}
