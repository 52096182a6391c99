/** The first record that somebody has added to a list since it was shown; none before it is known. */
export const findAdded = <Item extends { Id: string }>(present: Item[], shown: Item[] | null): Item | undefined =>
  shown ? present.find((item) => !shown.some(({ Id }) => Id === item.Id)) : undefined
