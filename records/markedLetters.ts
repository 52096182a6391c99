/** Small letters that many type without their marks: "muller" for "Müller", "skoda" for "Škoda", "احمد" for "أحمد". */
export const markedLetters = 'àáâãäåçèéêëìíîïñòóôõöùúûüýÿăćčěğňřśšşșţțůźżžآأإؤئ'

export const withoutMark = (letter: string) => letter.normalize('NFD')[0]!
