/*
 * Turns the words of the command line into the one object that script/look.js sends to the studio.
 * parseArgs checks the words against the known options; its tokens then give the answers and the
 * steps in the order typed, and each answer is split into path and data. An unknown option or bad
 * JSON throws here, before the studio is called.
 */
import { parseArgs } from 'node:util'

export const HELP = `Saves a picture of any page at 375 x 812, and prints its path, what the page wrote to the console and what failed.

  npm run look -- /me/wallet                        as the seeded account 13800138000
  npm run look -- /packageInfo --argument 12        what the page is opened with, as JSON
  npm run look -- /home/hotel --tap 搜索             what a page opens with values of its own: tap there
  npm run look -- /splash --guest                   nobody is logged in; --new: nor is there consent
  npm run look -- /me/coupon --user 13800138001     as another seeded account

Answers of the back end, by the beginning of their path (without "/main"); each as often as you like:
  --fail /wallet        no answer: the failed state        --slow /wallet    never ends: the loading state
  --empty /wallet       without rows: the empty state      --answer '/wallet/info={"money":0}'   these values instead

Steps, carried out in the order given:
  --tap 文字            a button, link or tab by its name  --fill '手机号=13800138000'   a field by its label or hint
  --scroll 600          down, in pixels; or "end"          --wait 2000       milliseconds, or words that must appear
  --back                the phone's back key

  --full                all of a scrolling page            --desktop         in a computer's window
  --tab                 in a browser's tab, without room for the phone's bars
  --home                the home page lies below           --save FILE       where the picture goes
  --server ADDRESS      of a server you started            --fresh           first resets the data of the back end

A server and a browser stay ready for the next pictures, and end by themselves after 15 minutes.`

const ANSWERS = ['fail', 'slow', 'empty', 'answer']
/**
 * Each name must also be an option below and a key of `steps` in steps.js, since a step without
 * such a key does nothing.
 */
const STEPS = ['tap', 'fill', 'scroll', 'wait', 'back']

/**
 * The const casts keep the literal types, from which parseArgs infers whether a value is a string,
 * a boolean or a list.
 */
const text = /** @type {const} */ ({ type: 'string' })
const texts = /** @type {const} */ ({ type: 'string', multiple: true })
const flag = /** @type {const} */ ({ type: 'boolean' })
const flags = /** @type {const} */ ({ type: 'boolean', multiple: true })

/**
 * What the command line asks for.
 * @param {string[]} words
 */
export function readOptions(words) {
  const { values, positionals, tokens } = parseArgs({
    args: words,
    allowPositionals: true,
    tokens: true,
    options: {
      argument: text,
      user: { type: 'string', default: '13800138000' },
      guest: flag,
      new: flag,
      fail: texts,
      slow: texts,
      empty: texts,
      answer: texts,
      tap: texts,
      fill: texts,
      scroll: texts,
      wait: texts,
      back: flags,
      full: flag,
      desktop: flag,
      tab: flag,
      home: flag,
      save: text,
      server: text,
      fresh: flag,
      help: flag,
    },
  })
  // `values` groups by option name and so loses the order between different options. With --tap A
  // --wait 500 --tap B the tokens still give tap, wait, tap. A flag such as --back has no value
  // and gets ''.
  const inOrder = (/** @type {string[]} */ names) =>
    tokens.flatMap((token) =>
      token.kind === 'option' && names.includes(token.name) ? [{ kind: token.name, value: token.value ?? '' }] : [],
    )
  // The spread comes first, so that the parsed argument and the default for `save` replace the raw
  // values.
  return {
    ...values,
    route: positionals[0],
    argument: values.argument === undefined ? undefined : JSON.parse(values.argument),
    answers: inOrder(ANSWERS).map(readAnswer),
    steps: inOrder(STEPS),
    save: values.save ?? `look/${fileName(words)}.png`,
  }
}

/** @typedef {ReturnType<typeof readOptions>} Options */

/**
 * A path, and behind "=" the data as JSON. The path can have a query of its own.
 * @param {{ kind: string, value: string }} option
 */
function readAnswer({ kind, value }) {
  // Splits at the first "=" behind which the whole rest looks like JSON: /list?type=2={"a":0}
  // gives /list?type=2 and {"a":0}, because 2={"a":0} doesn't fit the pattern.
  const [, path = value, data] = /^(.*?)=([[{"].*|-?[\d.]+|true|false|null)$/s.exec(value) ?? []
  if (kind === 'answer' && !data) throw new Error('--answer wants a path, "=" and the data as JSON')
  // Other kinds keep the whole value, or the query in /list?type=2 would be taken for data.
  return kind === 'answer' ? { kind, path, data: JSON.parse(data ?? '') } : { kind, path: value }
}

/**
 * Names the picture after the options, so that each state of a page has one of its own.
 * @param {string[]} words
 */
function fileName(words) {
  // For example, /me/coupon --tap 搜索 becomes me-coupon-tap-搜索. Without --fresh in the name, such a
  // run replaces the earlier picture of the same state.
  const name = words
    .filter((word) => word !== '--fresh')
    .join(' ')
    .replace(/[^\p{L}\p{N}]+/gu, '-')
  return name.replace(/^-|-$/g, '').slice(0, 80)
}
