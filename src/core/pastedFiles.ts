/** The files that somebody pastes. Office programs put a picture of the copied text beside it, which nobody means. */
export const pastedFiles = (clipboard: DataTransfer | null) => (!clipboard || clipboard.types.includes('text/plain') ? [] : [...clipboard.files])
