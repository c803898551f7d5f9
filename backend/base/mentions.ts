/** Whether a word stands anywhere in one of the texts, in capitals or not. */
export const mentions = (word: string, texts: readonly string[]): boolean =>
  texts.some((text) => text.toLowerCase().includes(word.toLowerCase()))
