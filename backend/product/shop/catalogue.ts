/*
 * Expands the goods plans into wares with every sellable variant, and keeps count of the pieces
 * left. Variants are built once, when the module loads, and their ids encode the ware they belong
 * to, so a variant can be found from its id alone. The stock lives in a separate collection that
 * begins with each variant's inventory. Only that collection changes with sales, so current
 * numbers come from piecesLeft and not from the article.
 */
import type { Channel } from '../../../src/service/api/home.ts'
import type { SpecGroup, SpecValue, Variant } from '../../../src/service/api/shop.ts'
import { LinkType } from '../../../src/service/model/kinds.ts'
import { addAmounts, formatFixed, subtractAmount } from '../../../src/util/money.ts'
import { refuse, type Whole } from '../../base/endpoint.ts'
import { icon } from '../../base/icon.ts'
import { photo } from '../../base/picture.ts'
import { seededRandom } from '../../base/seededRandom.ts'
import { collection } from '../../base/store.ts'
import { goodsPlans } from './seed/goods.ts'
import { categories, type GoodsPlan, type GroupPlan } from './seed/plan.ts'

/** A variant as it is sold; `inventory` is the stock that it began with. */
export type Article = Whole<Variant>

export interface Ware extends GoodsPlan {
  readonly id: number
  readonly specGroups: Whole<SpecGroup>[]
  readonly articles: Article[]
}

/** A value, with its group and the yuan that it costs more. */
interface Option {
  readonly group: Pick<Whole<SpecGroup>, 'id' | 'name'>
  readonly value: Whole<SpecValue>
  readonly extra: number
}

/**
 * Leaves room for 99 variants of a ware, numbered from 1. A hundredth would get an id that
 * findArticle assigns to the next ware.
 */
const ARTICLES_PER_WARE = 100

/**
 * A value written as a bare string costs nothing extra and has no picture. Value ids are the group
 * id times ten plus the place, so the third value of group 4 is 42, and a group can hold ten at
 * most.
 */
function optionsOf([id, name, ...values]: GroupPlan): Option[] {
  return values.map((planned, place) => {
    const [word, extra, picture] = typeof planned === 'string' ? [planned, 0] : planned
    return {
      group: { id, name },
      value: { id: id * 10 + place, name: word, image: picture ? photo(picture) : '' },
      extra,
    }
  })
}

function specGroupOf(plan: GroupPlan): Whole<SpecGroup> {
  const stats = optionsOf(plan).map(({ value }) => value)
  return { id: plan[0], name: plan[1], stats, images: stats.map(({ image }) => image).filter(Boolean) }
}

/** Every way to take one option of each group. */
const combine = (groups: readonly GroupPlan[]): Option[][] =>
  groups.reduce<Option[][]>(
    (begun, group) => begun.flatMap((some) => optionsOf(group).map((one) => [...some, one])),
    [[]],
  )

/**
 * The stock is looked up by the value names joined with slashes, in the order of the groups. Null
 * means that this combination isn't sold, and it still uses up its number, so the other ids stay
 * put. A missing entry gets a made-up stock seeded by the id. A price of 50 with an extra of 8 and
 * 5 off gives 58 and 53.
 */
function articlesOf({ groups, pictures, price: plainest, off, stock }: GoodsPlan, wareId: number): Article[] {
  return combine(groups).flatMap((options, place) => {
    const id = wareId * ARTICLES_PER_WARE + place + 1
    const left = stock?.[options.map(({ value }) => value.name).join('/')]
    if (left === null) return []
    const price = addAmounts(plainest, ...options.map(({ extra }) => extra))
    return {
      id,
      info: Object.fromEntries(options.map(({ group, value }) => [group.id, value.id])),
      sku_name: options.map(({ group, value }) => ({ format: group.name, stats: value.name })),
      image: options.find(({ value }) => value.image)?.value.image ?? photo(pictures[0]),
      inventory: left ?? 30 + seededRandom(id, 'stock', 200),
      price: formatFixed(price),
      discount_price: off ? formatFixed(subtractAmount(price, off)) : '0',
    }
  })
}

export const wares: readonly Ware[] = goodsPlans.map((plan, place) => ({
  ...plan,
  id: place + 1,
  specGroups: plan.groups.map(specGroupOf),
  articles: articlesOf(plan, place + 1),
}))

export const wareOnSale = (id: number): Ware | undefined => wares.find((ware) => ware.id === id)

export const findWare = (id: number): Ware => wareOnSale(id) ?? refuse('商品不存在或已下架')

/**
 * Id 305 divided by 100 and rounded down gives ware 3, in which the fifth combination is then
 * looked up.
 */
export function findArticle(id: number): { ware: Ware; article: Article } {
  const ware = findWare(Math.floor(id / ARTICLES_PER_WARE))
  return { ware, article: ware.articles.find((one) => one.id === id) ?? refuse('该规格已下架') }
}

/** What is left of each article, by its id. */
const stock = collection('goodsStock', () =>
  wares.flatMap(({ articles }) => articles.map(({ id, inventory }) => ({ id, left: inventory }))),
)

/**
 * An unknown article counts as sold out.
 */
export const piecesLeft = (articleId: number): number => stock.find(articleId)?.left ?? 0

/**
 * Subtracts without a lower limit, so comparing with piecesLeft first is up to the caller.
 */
export function takePieces(id: number, number: number): void {
  stock.change({ id }, ({ left }) => ({ left: left - number }))
}

/**
 * Taking a negative number adds: 5 left and 2 returned make 7.
 */
export const returnPieces = (id: number, number: number): void => takePieces(id, -number)

/**
 * The channel id is shifted by 300, while the link carries the plain category id.
 */
export const shopChannels: Whole<Channel>[] = Object.values(categories).map((category) => ({
  id: 300 + category.id,
  name: category.name,
  img: icon(category.icon, category.pastel),
  type: LinkType.page,
  url: `/home/shopList?${category.id}`,
}))
