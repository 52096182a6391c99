import { IconChevronDown, IconChevronRight, IconPencil, IconTrash, IconUser } from '@tabler/icons-react'
import { Link } from 'react-router'
import type { Position } from '../../../records/admin'
import { translate } from '../../i18n/translate'
import { useNav } from '../../shell/NavigationProvider'
import { Badge } from '../../ui/Badge'
import { DeleteButton } from '../../ui/buttons/DeleteButton'
import { IconButton } from '../../ui/buttons/IconButton'

interface PositionTreeNodeProps {
  position: Position
  depth: number
  /** In lower case; "" while nobody searches. */
  search: string
  /** The positions found and all above them; null while nobody searches. */
  matches: ReadonlySet<string> | null
  collapsed: ReadonlySet<string>
  onToggle: (id: string) => void
  onDeleted: (id: string) => void
}

/** A position's row, and below it those that answer to it. */
export function PositionTreeNode({ position, depth, ...tree }: PositionTreeNodeProps) {
  const { Id, Name, Description, Children, Users } = position
  const editorPath = `/accounts/${useNav().accountId}/positions/${Id}/edit`
  const isOpen = !tree.collapsed.has(Id)
  if (tree.matches && !tree.matches.has(Id)) return null

  return (
    <li>
      <fieldset aria-label={Name} className="group/row flex min-w-0 border-t border-line/70 px-2 hover:bg-page">
        {Array.from({ length: depth }, (_, level) => (
          // Goes down from the middle of the chevron above.
          <span key={level} className="relative start-4 w-3 shrink-0 border-s border-line sm:w-6" />
        ))}
        <span className="flex w-8 shrink-0 items-center">
          {Children.length > 0 && (
            <IconButton title={Name} aria-expanded={isOpen} className="z-1" onClick={() => tree.onToggle(Id)}>
              {isOpen ? <IconChevronDown /> : <IconChevronRight className="rtl:-scale-x-100" />}
            </IconButton>
          )}
        </span>
        {/* On phones, deep in the tree, the buttons stand below the name. */}
        <div className="relative flex min-w-0 grow flex-wrap items-center justify-end py-2 touch:min-h-control-sm">
          <div className="min-w-0 grow basis-20">
            <Link to={editorPath} className="font-semibold wrap-anywhere text-accent-ink hover:underline touch:after:absolute touch:after:inset-0">
              <FoundText text={Name} found={tree.search} />
            </Link>
            {Description && (
              <p dir="auto" title={Description} className="truncate text-xs text-muted">
                {Description}
              </p>
            )}
          </div>
          <span className="-my-1.5 flex items-center">
            {Users.length > 0 && (
              <Badge tone="accent">
                <IconUser size={13} stroke={2} aria-hidden className="me-1 -mt-0.5 inline" />
                {Users.length}
              </Badge>
            )}
            <span className="whitespace-nowrap lg:opacity-0 lg:group-focus-within/row:opacity-100 lg:group-hover/row:opacity-100 touch:opacity-100">
              <Link to={editorPath} title={translate('Редактировать')} aria-label={translate('Редактировать')} className="icon-button">
                <IconPencil />
              </Link>
              <DeletePositionButton position={position} onDeleted={() => tree.onDeleted(Id)} />
            </span>
          </span>
        </div>
      </fieldset>
      {isOpen && Children.length > 0 && (
        <ul>
          {Children.map((child) => (
            <PositionTreeNode key={child.Id} position={child} depth={depth + 1} {...tree} />
          ))}
        </ul>
      )}
    </li>
  )
}

function DeletePositionButton({ position: { Id, Name, Children }, onDeleted }: { position: Position; onDeleted: () => void }) {
  const title = translate('Удалить')
  if (Children.length > 0) {
    return (
      <IconButton title={title} onClick={() => alert(translate('Нельзя удалить должность, у которой есть дочерние'))}>
        <IconTrash />
      </IconButton>
    )
  }
  return <DeleteButton title={title} question={translate('Удалить должность «{name}»?', { name: Name })} path={`api/positions/${Id}`} onDeleted={onDeleted} />
}

/** Marks the first place where the text holds what was searched for. */
function FoundText({ text, found }: { text: string; found: string }) {
  const start = found ? text.toLowerCase().indexOf(found) : -1
  if (start < 0) return text
  const end = start + found.length
  return (
    <>
      {text.slice(0, start)}
      <mark className="rounded-small bg-accent-mid text-inherit">{text.slice(start, end)}</mark>
      {text.slice(end)}
    </>
  )
}
