/** A record that has just been saved takes its former place in the list; a new one comes first. */
export const saveAmong = <Item extends { Id: string }>(items: Item[], saved: Item): Item[] =>
  items.some((item) => item.Id === saved.Id) ? items.map((item) => (item.Id === saved.Id ? saved : item)) : [saved, ...items]
