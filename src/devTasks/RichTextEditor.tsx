import {
  type Icon,
  IconBlockquote,
  IconBold,
  IconCode,
  IconItalic,
  IconLink,
  IconList,
  IconListNumbers,
  IconStrikethrough,
  IconUnderline,
} from '@tabler/icons-react'
import { Placeholder } from '@tiptap/extensions'
import { type Editor, EditorContent, useEditor, useEditorState } from '@tiptap/react'
import { StarterKit } from '@tiptap/starter-kit'
import { useEffect } from 'react'
import { markForTranslation, translate } from '../i18n/translate'
import { IconButton } from '../ui/buttons/IconButton'
import './richText.css'
import { completeAddress } from './sanitizeRichHtml'

interface RichTextEditorProps {
  /** The HTML to show. */
  content: string
  onChange: (html: string) => void
  /** Shown while it is empty. */
  placeholder: string
}

/** A field for texts with bold words, lists and links. */
export function RichTextEditor({ content, onChange, placeholder }: RichTextEditorProps) {
  const editor = useEditor({
    content,
    extensions: [
      StarterKit.configure({ heading: { levels: [3] }, link: { openOnClick: false, defaultProtocol: 'https' } }),
      Placeholder.configure({ placeholder }),
    ],
    editorProps: {
      attributes: { class: 'rich-text min-h-20 px-3 py-2 outline-none', role: 'textbox', 'aria-multiline': 'true', 'aria-label': placeholder },
    },
    onUpdate: ({ editor: changed }) => onChange(changed.getHTML()),
  })

  useEffect(() => {
    if (content !== editor.getHTML()) editor.commands.setContent(content, { emitUpdate: false })
  }, [editor, content])

  return (
    <div className="rounded-panel border border-faint bg-surface outline-accent-ink focus-within:border-accent hover:border-muted has-[[contenteditable]:focus-visible]:outline-2 touch:text-base">
      <Toolbar editor={editor} />
      <EditorContent editor={editor} />
    </div>
  )
}

interface FormatCommand {
  format: string
  title: string
  icon: Icon
  apply: (editor: Editor) => unknown
}

const commandGroups: FormatCommand[][] = [
  [
    { format: 'bold', title: markForTranslation('Жирный'), icon: IconBold, apply: (editor) => editor.chain().focus().toggleBold().run() },
    { format: 'italic', title: markForTranslation('Курсив'), icon: IconItalic, apply: (editor) => editor.chain().focus().toggleItalic().run() },
    { format: 'underline', title: markForTranslation('Подчёркнутый'), icon: IconUnderline, apply: (editor) => editor.chain().focus().toggleUnderline().run() },
    { format: 'strike', title: markForTranslation('Зачёркнутый'), icon: IconStrikethrough, apply: (editor) => editor.chain().focus().toggleStrike().run() },
  ],
  [
    { format: 'bulletList', title: markForTranslation('Маркированный список'), icon: IconList, apply: (editor) => editor.chain().focus().toggleBulletList().run() },
    { format: 'orderedList', title: markForTranslation('Нумерованный список'), icon: IconListNumbers, apply: (editor) => editor.chain().focus().toggleOrderedList().run() },
  ],
  [
    { format: 'link', title: markForTranslation('Ссылка'), icon: IconLink, apply: askForLink },
    { format: 'code', title: markForTranslation('Код'), icon: IconCode, apply: (editor) => editor.chain().focus().toggleCode().run() },
    { format: 'blockquote', title: markForTranslation('Цитата'), icon: IconBlockquote, apply: (editor) => editor.chain().focus().toggleBlockquote().run() },
  ],
]

function Toolbar({ editor }: { editor: Editor }) {
  // The cursor moves without telling React.
  const active = useEditorState({ editor, selector: () => commandGroups.flat().filter(({ format }) => editor.isActive(format)) })
  return (
    <div className="flex flex-wrap gap-x-1 border-b border-line px-1.5 py-1">
      {commandGroups.map((commands, at) => (
        <div key={at} className="flex sm:not-first:border-s sm:not-first:border-line sm:not-first:ps-1">
          {commands.map((command) => (
            <EditorToolbarButton key={command.format} {...command} active={active.includes(command)} onClick={() => command.apply(editor)} />
          ))}
        </div>
      ))}
    </div>
  )
}

interface EditorToolbarButtonProps extends Pick<FormatCommand, 'title' | 'icon'> {
  /** The text at the cursor has this format. */
  active: boolean
  onClick: () => void
}

const EditorToolbarButton = ({ title, icon: FormatIcon, active, onClick }: EditorToolbarButtonProps) => (
  <IconButton title={translate(title)} aria-pressed={active} onClick={onClick} className="aria-pressed:bg-accent-soft aria-pressed:text-accent-ink">
    <FormatIcon />
  </IconButton>
)

const NO_ADDRESS = 'https://'

/** Asks where the selected text or the link at the cursor leads to; nowhere, if the answer is empty. */
function askForLink(editor: Editor) {
  const known: string | undefined = editor.getAttributes('link').href
  const answer = prompt('URL', known ?? NO_ADDRESS)?.trim()
  if (answer === undefined || answer === NO_ADDRESS) return
  const chain = editor.chain().focus().extendMarkRange('link')
  if (!answer) chain.unsetLink().run()
  else if (editor.state.selection.empty && !known) {
    chain.insertContent({ type: 'text', text: answer, marks: [{ type: 'link', attrs: { href: completeAddress(answer) } }] }).run()
  } else chain.setLink({ href: completeAddress(answer) }).run()
}
