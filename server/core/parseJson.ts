interface Limits {
  /** How deep lists and records may stand within each other. */
  levels: number
  values: number
}

/** More than twice of what the largest records need that clients send. */
const OF_RECORDS: Limits = { levels: 10, values: 100_000 }

/**
 * Reads the text of a JSON body. What can't be read is refused where the endpoint looks at it: who is asking comes first.
 * Millions of brackets within each other, or side by side, would keep everybody waiting for seconds.
 */
export function parseJson(text: string, limits = OF_RECORDS): unknown {
  if (text === '') return undefined
  try {
    if (isWithin(limits, text)) return JSON.parse(text)
  } catch {}
  return Symbol('unreadable')
}

function isWithin(most: Limits, json: string) {
  let levels = 0
  let values = 0
  let isInText = false
  for (let at = 0; at < json.length; at++) {
    const sign = json[at]
    if (isInText && sign === '\\') at++
    else if (sign === '"') isInText = !isInText
    else if (isInText) continue
    else if (sign === '[' || sign === '{') levels++
    else if (sign === ']' || sign === '}') levels--
    // Each value but the last of its list ends here.
    else if (sign === ',') values++
    if (levels > most.levels || values > most.values) return false
  }
  return true
}
