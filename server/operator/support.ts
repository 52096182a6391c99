/** Messages that the caller hasn't read; there is no chat yet. */
export const countUnread = () => 0
