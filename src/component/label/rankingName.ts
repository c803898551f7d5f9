const LONGEST = 20

export function shortRankingName(name: string): string {
  const characters = [...name]
  return characters.length > LONGEST ? `${characters.slice(0, LONGEST).join('')}...` : name
}
