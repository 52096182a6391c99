import { expect, it } from 'vitest'
import { DiagnosticStatus } from '../../../../records/orders'
import { changeDiagnosticLine, type DiagnosticLine, mergeDiagnosticLines } from './mergeDiagnosticLines'

const node = (Name: string, SortOrder: number) => ({ Id: `node ${Name}`, Name, SortOrder })
const line = (Id: string, NodeName: string, Comment: string): DiagnosticLine => ({
  Id,
  NodeName,
  Status: DiagnosticStatus.Issue,
  Comment,
  SortOrder: 9,
})

it('shows the present nodes in their order, with what was found, and then the nodes that are gone', () => {
  const nodes = [node('Тормоза', 2), node('Двигатель', 1)]
  const stored = [line('1', 'Подвеска', 'Люфт'), line('2', 'Тормоза', 'Скрип'), line('3', 'Тормоза', 'Скрип слева'), line('4', 'Фары', 'Мутные')]

  expect(mergeDiagnosticLines(nodes, stored)).toEqual([
    { Id: null, NodeName: 'Двигатель', Status: DiagnosticStatus.Ok, Comment: null, SortOrder: 1 },
    { ...stored[2], SortOrder: 2 },
    { ...stored[0], SortOrder: 3 },
    { ...stored[3], SortOrder: 4 },
  ])
})

it('keeps what was found at a node that is renamed before the sheet is first stored', () => {
  const [seen] = mergeDiagnosticLines([node('Тормоза', 1)], [])
  const steps = [changeDiagnosticLine(seen!, { Status: DiagnosticStatus.Issue }), changeDiagnosticLine(seen!, { Comment: 'Скрип' })]
  const renamed = { Lines: mergeDiagnosticLines([node('Тормоза передние', 1)], []) }
  expect(steps.reduce((sheet, step) => step(sheet), renamed).Lines).toEqual([
    renamed.Lines[0],
    { Id: null, NodeName: 'Тормоза', Status: DiagnosticStatus.Issue, Comment: 'Скрип', SortOrder: 2 },
  ])
})
