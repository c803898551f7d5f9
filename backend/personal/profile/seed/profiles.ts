import type { Privacy, ProfileUser } from '../../../../src/service/api/profile.ts'
import { fans } from '../../../base/crowd/fans.ts'
import type { Whole } from '../../../base/endpoint.ts'
import { OPERATOR_ID } from '../../../base/people.ts'
import { picture } from '../../../base/picture.ts'
import { authorAt } from '../../../base/seededRandom.ts'

/** A user's settings of their profile. */
export type ProfileValues = Privacy & Required<Pick<Whole<ProfileUser>, 'summary' | 'background_img'>>

/** By the id of the account: what differs from a newcomer's. */
export const profileSeeds = (): Record<number, Partial<ProfileValues>> => ({
  1: { summary: '一年看四次海，正在集齐安达曼海的小岛。', background_img: picture('banner-sunset-bay') },
  2: {
    summary: '走得慢，所以看得多。\n常驻普吉老城的咖啡馆。',
    background_img: picture('flower-street-after-rain'),
    coll_status: 1,
  },
  3: {
    summary: '上班是为了下一次看海。',
    background_img: picture('banner-island-hopping'),
    who_status: 3,
    coll_status: 1,
  },
  4: { summary: '潜水教练，六百潜。水下见。', background_img: picture('banner-manta-reef'), coll_status: 1 },
  5: {
    summary: '一年飞八十趟，永远选靠窗。',
    background_img: picture('banner-above-clouds'),
    who_status: 2,
    is_open_fans: 2,
  },
  6: { summary: '每到一座岛，先喝一只椰子。', background_img: picture('banner-beach-things') },
  7: { summary: '追灯的人。', background_img: picture('sky-lantern-river'), who_status: 3 },
  8: { summary: '能走路就不坐车，胡子是山里留的。', background_img: picture('tea-hills-mist') },
  9: {
    summary: '夜市从头吃到尾，踩过的雷都写在这里。',
    background_img: picture('banner-night-market'),
    coll_status: 1,
  },
  10: { summary: '飞手一枚，换个高度看小岛。', background_img: picture('twin-bay-viewpoint') },
  11: { summary: '上有老下有小，一个都不落下。', work_trends_status: 3 },
  12: { summary: '维港边长大，得闲饮茶。', background_img: picture('night-harbour-junk'), is_open_fans: 2 },
  301: { summary: '只想安静地看看。', work_status: 2, work_image_status: 2, work_trends_status: 2, is_open_fans: 2 },
  302: { summary: '周五下班直奔机场。', work_status: 3, work_image_status: 3, who_status: 3 },
  [OPERATOR_ID]: { summary: '沐程官方账号，带你去看海。', background_img: picture('emerald-bay-longtail') },
})

/** Who follows whom, the oldest first. */
export const followSeeds: readonly (readonly [user_id: number, followed: readonly number[]])[] = [
  ...fans.toReversed().map(({ id }) => [id, [1, authorAt(id), OPERATOR_ID]] as const),
  [1, [OPERATOR_ID, 302, 10, 5, 4, 3]],
  [2, [OPERATOR_ID, 3, 6, 9, 13, 1]],
  [3, [2, 4, 10, 1]],
  [4, [3, 5, 8, 10, 1]],
  [6, [2, 4, 9]],
  [7, [2, 12]],
  [8, [4, 10, 11]],
  [9, [2, 6, 13, 1]],
  [10, [4, 5]],
  [11, [OPERATOR_ID, 2, 9]],
  [13, [2, 9]],
]
