/** A travel note, or one that is a video. */
export interface StrategyPost {
  id: number
  /** 2 is a video. */
  type?: number
  title: string
  thumbnails?: { url?: string }[]
  cover?: string
  area_name?: string
  user_info?: { avatar?: string; nickname?: string }
  star_num?: number
  is_star?: boolean
}
