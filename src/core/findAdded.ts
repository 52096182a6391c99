import type { Loaded } from './useLoaded'

/**
 * For `useSendIfUnchanged`, before a record is added to a list: tells of one that somebody else has added since the list was
 * shown, maybe for the same money, and shows the list as it is by now.
 */
export const findAdded =
  <Item extends { Id: string }>({ data, setData }: Pick<Loaded<Item[]>, 'data' | 'setData'>, tell: (added: Item) => string) =>
  (present: Item[], known = data) => {
    setData(() => present)
    const added = known && present.find((item) => !known.some(({ Id }) => Id === item.Id))
    return added ? tell(added) : false
  }
