import { readdirSync, readFileSync } from 'node:fs'
import path from 'node:path'
import { parseSync } from 'vite'
import type { Namespace } from '../../records/texts'

/** Where a new text's translations go, by the folder that shows it; the rest is common. */
const tablesOfFolders: Record<string, Namespace> = {
  admin: 'admin',
  catalogues: 'catalogs',
  clients: 'clients',
  devTasks: 'admin',
  finance: 'finance',
  identity: 'auth',
  operator: 'admin',
  orders: 'orders',
  settings: 'settings',
  site: 'site',
  support: 'admin',
}

const translators = ['translate', 'translatePlural', 'translateRich', 'markForTranslation']
/** Texts that are passed to these functions reach the user as refusals. */
const refusers = ['Refusal', 'WrongGuess', 'serviceFailure', 'required', 'findOwn', 'findAllOwn', 'findAccountOf', 'findUser', 'orRefuse']
/** What is printed stays Russian, as letters of plates and names do, and languages are called by their own names. */
const untranslatedRecords = ['documentTexts.ts', 'languages.ts', 'lineAmounts.ts', 'markedLetters.ts', 'plates.ts']

/** The Russian texts that screens and letters pass to the translation, and the labels of the records, each with its table. */
export function collectShownTexts(): Map<string, Namespace> {
  const texts = new Map<string, Namespace>()
  const files = listSources('src').map((file) => ({ file, table: tablesOfFolders[file.split('/')[1]!] ?? 'common' }))
  // The kit's texts come first, so that what it shares with a screen is common.
  for (const { file, table } of files.sort((a, b) => Number(b.table === 'common') - Number(a.table === 'common'))) {
    for (const text of findTexts(file, translatedPart)) if (!texts.has(text)) texts.set(text, table)
  }
  for (const file of listSources('server')) {
    for (const text of findTexts(file, translatedPart)) if (!texts.has(text)) texts.set(text, 'letters')
  }
  for (const file of listSources('records').filter((each) => !untranslatedRecords.includes(path.basename(each)))) {
    for (const text of findTexts(file)) if (!texts.has(text)) texts.set(text, 'common')
  }
  return texts
}

/** The refusals of the back end. Variable parts read "{}". */
export const collectRefusals = (): Set<string> => new Set([...listSources('server'), ...listSources('records')].flatMap(findRefusals))

/** Also those that stand in constants, fields and functions of the same file, which are found by their names. */
function findRefusals(file: string): string[] {
  const names = new Set(['refusal'])
  for (;;) {
    const known = names.size
    const texts = findTexts(file, (node) => refusedPart(node, names), names)
    if (names.size === known) return texts
  }
}

const listSources = (folder: string) =>
  readdirSync(folder, { recursive: true, encoding: 'utf8' })
    .filter((file) => /\.tsx?$/.test(file) && !/\.(test|bench)\.|(^|\/)(testing|sample)\//.test(file))
    .map((file) => `${folder}/${file}`)
    .toSorted()

interface SyntaxNode {
  type: string
  [part: string]: unknown
}

/**
 * The Russian texts of a file; where `partsOf` is given, only those within the parts that it finds. The names of the
 * variables, functions and fields in these parts are added to `names`.
 */
function findTexts(file: string, partsOf?: (node: SyntaxNode) => unknown, names = new Set<string>()): string[] {
  const texts: string[] = []
  visit(parseSync(file, readFileSync(file, 'utf8')).program, partsOf === undefined)
  return texts

  function visit(node: unknown, isWanted: boolean) {
    if (Array.isArray(node)) {
      for (const each of node) visit(each, isWanted)
    } else if (isSyntaxNode(node)) {
      const text = isWanted ? textOf(node) : undefined
      if (text && /[а-яё]/i.test(text)) texts.push(text)
      if (text !== undefined) return
      if (isWanted && node.type === 'Identifier') names.add(String(node.name))
      if (!isWanted) visit(partsOf?.(node), true)
      for (const part of Object.values(node)) visit(part, isWanted)
    }
  }
}

const isSyntaxNode = (value: unknown): value is SyntaxNode => typeof value === 'object' && value !== null && 'type' in value

function textOf(node: SyntaxNode): string | undefined {
  if (node.type === 'Literal' && typeof node.value === 'string') return node.value
  if (node.type === 'TemplateLiteral') return (node.quasis as { value: { cooked: string } }[]).map(({ value }) => value.cooked).join('{}')
  return undefined
}

/** The text in "translate(text, parameters)" and in "texts.map(markForTranslation)". */
function translatedPart({ callee, arguments: values }: SyntaxNode): unknown {
  if (!isSyntaxNode(callee) || !Array.isArray(values)) return undefined
  if (translators.includes(String(callee.name))) return values[0]
  return callee.type === 'MemberExpression' && isSyntaxNode(values[0]) && values[0].name === 'markForTranslation' ? callee.object : undefined
}

function refusedPart({ type, callee, arguments: values, ...node }: SyntaxNode, names: Set<string>): unknown {
  // The first value is a status, a schema or a transaction, unless it is a text.
  if (Array.isArray(values)) return refusers.includes(nameOf(callee)) && values.filter((value, place) => place > 0 || textOf(value) !== undefined)
  if (type === 'VariableDeclarator') return names.has(nameOf(node.id)) && node.init
  if (type === 'FunctionDeclaration') return names.has(nameOf(node.id)) && node.body
  if (type === 'Property') return names.has(nameOf(node.key)) && node.value
  return type === 'AssignmentPattern' && names.has(nameOf(node.left)) && node.right
}

const nameOf = (node: unknown): string => (isSyntaxNode(node) ? String(node.name ?? nameOf(node.property)) : '')
