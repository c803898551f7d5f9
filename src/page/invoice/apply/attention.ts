/** What to mind before applying, around the name of the terms, which stands between 《 and 》. */
export function splitAttention(content: string, keyWord: string) {
  const [before = '', ...bracketed] = content.replaceAll('%s', () => keyWord).split('《')
  const [link = '', ...after] = (bracketed.at(-1) ?? '').split('》')
  return { before, link, after: after.join('》') }
}
