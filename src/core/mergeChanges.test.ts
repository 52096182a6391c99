/*
 * Pins how `mergeChanges` joins what the form holds, the states known so far (as loaded, then as
 * tried) and what is stored now. A value the user has changed wins, and otherwise the stored one
 * does. Rows are matched by `Id`, and new ones, whose `Id` is null, by their content.
 */
import { expect, it } from 'vitest'
import { mergeChanges } from './mergeChanges'

const loaded = { Name: 'Гусев', Phone: '1', Bank: { Bik: '044', Account: '40802' } }

it('keeps what a colleague has changed, and what the user has', () => {
  const stored = { Name: 'Гусев', Phone: '2', Bank: { Bik: '044', Account: '40817' } }
  expect(mergeChanges({ ...loaded, Name: 'Гусев П.', Bank: { Bik: '045', Account: '40802' } }, [loaded], stored)).toEqual({
    Name: 'Гусев П.',
    Phone: '2',
    Bank: { Bik: '045', Account: '40817' },
  })
  expect(mergeChanges(loaded, [loaded], stored)).toEqual(stored)
})

it('takes back what an earlier try may have stored', () => {
  const tried = { ...loaded, Phone: '3' }
  // The stored `3` equals the earlier try, so it counts as the user's own and gives way to the `1`
  // that the form holds again.
  expect(mergeChanges(loaded, [loaded, tried], tried)).toEqual(loaded)
  expect(mergeChanges([104], [[104, 105], [104]], [104]), 'a right that is still to be taken').toEqual([104])
  // The try had taken 105 away; as the form holds it again, it returns although neither the try
  // nor the store has it.
  expect(mergeChanges([104, 105], [[104, 105], [104]], [104]), 'a right that is to stay after all').toEqual([104, 105])
})

const makeRows = (text: string) =>
  text
    .split(' ')
    .filter(Boolean)
    .map((word) => {
      // `a:A` is row a with the name A, `a` alone has its id for a name, and `:new` gets a null
      // id, as a row not stored yet.
      const [Id = '', Name = Id] = word.split(':')
      return { Id: Id || null, Name }
    })
const write = (rows: { Id: string | null; Name: string }[]) => rows.map(({ Id, Name }) => (Id === Name ? Id : `${Id ?? ''}:${Name}`)).join(' ')

it.each([
  ['a new row beside another', 'a b :new', 'a b c', 'a b c :new'],
  ['a new row, and others renamed, deleted and moved', 'a b c :new', 'c a:A', 'c a:A :new'],
  ['a row renamed, and one added before it', 'a b:B', 'c a b', 'c a b:B'],
  ['a row deleted that is renamed', 'b', 'a:A b', 'b'],
  ['a row renamed that is deleted', 'a:A b', 'b', 'a:A b'],
  ['rows moved, and one added', 'b a', 'a b c', 'b a c'],
  ['the same row added by both', 'a b :new', 'a b c:new', 'a b c:new'],
  ['nothing', 'a b', 'b c', 'b c'],
])('rows: %s', (_, edited, stored, merged) => {
  // Where the form has no `c`, a stored one was added by somebody else and must survive.
  const known = edited.includes('c') ? 'a b c' : 'a b'
  expect(write(mergeChanges(makeRows(edited), [makeRows(known)], makeRows(stored)))).toBe(merged)
})

it("drops a row that is deleted, whatever tells it from others on the screen", () => {
  // The `key` differs in each reading, `0 0` against `1 0`, and mustn't pass for a change that
  // saves row a.
  const [edited, known, stored] = ['a b:B', 'a b', 'b'].map((text, reading) => makeRows(text).map((row, at) => ({ ...row, key: `${reading} ${at}` })))
  expect(write(mergeChanges(edited!, [known!], stored!))).toBe('b:B')
})

it('adds new rows once, though the reply to a first try was lost', () => {
  const [loaded, [first, second]] = [makeRows('a'), makeRows(':new :new')]
  const known = [loaded, [...loaded, first!, second!]]
  const stored = makeRows('a b:new c:new')
  expect(write(mergeChanges([...loaded, first!, second!], known, stored))).toBe('a b:new c:new')
  // The second row was renamed after the try, so its stored copy `c` goes and `:newer` is added
  // instead.
  expect(write(mergeChanges([...loaded, first!, { ...second!, Name: 'newer' }], known, stored))).toBe('a b:new :newer')

  // The store has rounded 10.555 to 10.56, and still the row is recognised and not added twice.
  const [oil, storedOil] = [{ Id: null, Price: 10.555 }, { Id: 'a', Price: 10.56 }]
  expect(mergeChanges<object[]>([oil], [[], [oil]], [storedOil])).toEqual([storedOil])
})

it('lets fields that belong together come from one person', () => {
  const together = [['Mode', 'Price', 'Hours']]
  const line = { Mode: 'price', Price: 100, Quantity: 1, Hours: null }
  const merge = (edited: object, stored: object) => mergeChanges({ ...line, ...edited }, [line], { ...line, ...stored }, together)
  expect(merge({ Quantity: 2 }, { Price: 90 })).toMatchObject({ Price: 90, Quantity: 2 })
  // The user changed only the price, yet `Mode` and `Hours` come from him too: 80 beside a stored
  // mode of hours would fit nobody's line.
  expect(merge({ Price: 80 }, { Mode: 'hours', Price: null, Hours: 3 })).toEqual({ ...line, Price: 80 })
  expect(merge({ Quantity: 2 }, { Mode: 'hours', Price: null, Hours: 3 })).toEqual({ Mode: 'hours', Price: null, Quantity: 2, Hours: 3 })
  expect(merge({ Mode: 'hours', Hours: 2 }, { Price: 90 })).toEqual({ ...line, Mode: 'hours', Hours: 2 })
})
