import { canDrawEmoji } from '@/platform/phone/emoji'

interface Listed {
  emoji: string
  name: string
  emoji_version: string
  skin_tone_support: boolean
}

/** The emoji by the name of their group. */
export type EmojiGroups = Map<string, Listed[]>

const PLAIN_SMILE = '😀'

export async function loadEmoji(): Promise<EmojiGroups> {
  const { default: groups } = await import('unicode-emoji-json/data-by-group.json')
  return new Map(groups.map(({ slug, emojis }) => [slug, drawable(emojis)]))
}

/**
 * Leaves out the emoji that this phone is too old for. It draws all of an emoji version or none, so one sample that it can
 * draw is enough. Three are tried, because `canDrawEmoji` doesn't recognise those that are black.
 */
function drawable(emojis: Listed[]): Listed[] {
  // If even this one doesn't show, the browser blocks canvas reads.
  if (!canDrawEmoji(PLAIN_SMILE)) return emojis
  const samplesOf = (version: string) => emojis.filter(({ emoji_version }) => emoji_version === version).slice(-3)
  const versions = [...new Set(emojis.map(({ emoji_version }) => emoji_version))]
  const known = versions.filter((version) => samplesOf(version).some(({ emoji }) => canDrawEmoji(emoji)))
  return emojis.filter(({ emoji_version }) => known.includes(emoji_version))
}

const TONES = ['\u{1F3FB}', '\u{1F3FC}', '\u{1F3FD}', '\u{1F3FE}', '\u{1F3FF}']

/** Each person in an emoji, but not the hands between two. */
const SKIN = /(?!(?<=\u200D)🤝)(\p{Emoji_Modifier_Base})\uFE0F?/gu

/** An emoji as it is, and in each tone of skin. */
export const tonesOf = (emoji: string) => [emoji, ...TONES.map((tone) => emoji.replace(SKIN, `$1${tone}`))]
