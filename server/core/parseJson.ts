/** More than twice as deep as the records that clients send. */
const LEVELS_OF_RECORDS = 10

/**
 * Reads the text of a JSON body. What can't be read is refused where the endpoint looks at it: who is asking comes first.
 * Millions of brackets within each other would keep everybody waiting for a second.
 */
export function parseJson(text: string, mostLevels = LEVELS_OF_RECORDS): unknown {
  if (text === '') return undefined
  try {
    if (!isTooDeep(text, mostLevels)) return JSON.parse(text)
  } catch {}
  return Symbol('unreadable')
}

function isTooDeep(json: string, mostLevels: number) {
  let levels = 0
  let isInText = false
  for (let at = 0; at < json.length; at++) {
    const sign = json[at]
    if (isInText && sign === '\\') at++
    else if (sign === '"') isInText = !isInText
    else if (isInText) continue
    else if (sign === '[' || sign === '{') levels++
    else if (sign === ']' || sign === '}') levels--
    if (levels > mostLevels) return true
  }
  return false
}
