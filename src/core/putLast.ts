/** A new record comes last. It may be there already: the list is loaded again where a reply was lost. */
export const putLast = <Item extends { Id: string }>(items: Item[], added: Item): Item[] => [...items.filter(({ Id }) => Id !== added.Id), added]
