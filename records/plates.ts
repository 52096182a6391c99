/** The letters of Russian number plates: Latin capitals and, in the same order, their Cyrillic twins, which the plate means. */
export const plateLetters = { latin: 'ABEKMHOPCTYX', cyrillic: 'АВЕКМНОРСТУХ' }
