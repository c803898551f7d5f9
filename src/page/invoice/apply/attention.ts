/** Splits the notice that people read before they apply. It names the terms between 《 and 》, which become a link. */
export function splitAttention(content: string, keyWord: string) {
  const [before = '', ...bracketed] = content.replaceAll('%s', () => keyWord).split('《')
  const [link = '', ...after] = (bracketed.at(-1) ?? '').split('》')
  return { before, link, after: after.join('》') }
}
