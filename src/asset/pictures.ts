import { keysOf } from '@/util/record'

interface Picture {
  readonly url: string
  readonly width: number
  readonly height: number
}

/** The app's own drawings: the name of the file, and the size it is made for. */
const sizes = {
  'activity/bg_gift_g': [730, 730],
  'activity/bg_result': [307, 225],
  'activity/icon_gift': [200, 150],
  'activity2/ic_circle_l': [24, 13],
  'activity2/ic_circle_r': [24, 13],
  'activity2/tab-bg': [125, 38],
  'anim/empty': [200, 200],
  'anim/error': [200, 200],
  'anim/like': [200, 200],
  'anim/loading': [200, 200],
  'anim/refresh': [60, 60],
  'app_share/guide_default_cover': [331, 260],
  'app_share/placard-bottom-bg': [253, 35],
  'app_share/placard_bottom_right_icon': [46, 47],
  'app_share/progress': [375, 96],
  bg_default: [30, 15],
  bg_dest_bottom: [375, 120],
  bg_dialog_quan: [250, 268],
  bg_download: [279, 127],
  bg_edit_avatar: [375, 300],
  bg_home: [375, 400],
  bg_invoice1: [375, 198],
  bg_invoice2: [375, 144],
  bg_invoice3: [375, 144],
  bg_invoice4: [375, 100],
  bg_me: [375, 322],
  bg_me_points: [345, 72],
  bg_my_main_page: [375, 162],
  bg_points_center: [375, 320],
  bg_points_sign_enable: [46, 20],
  bg_points_sign_rule: [220, 48],
  bg_points_sign_success: [280, 340],
  bg_points_title: [82, 21],
  bg_type_quan: [103, 30],
  bg_update: [375, 470],
  bg_wallet: [375, 340],
  bg_user_check: [76, 34],
  btn_quanlingqu: [197, 40],
  default_strategy_cover: [172, 215],
  empty: [179, 111],
  empty1: [179, 111],
  empty_invoice: [177, 106],
  'custom_travel/custom_travel_plan': [343, 120],
  'gif/video_scroll': [375, 220],
  home_logo: [375, 100],
  icon_download_sy: [133, 60],
  ic_pay_wait: [66, 66],
  icon_coupon_empty: [150, 96],
  icon_invoice_apply_success: [141, 141],
  icon_me_invite: [42, 42],
  icon_me_points_divider: [1, 30],
  icon_me_wallet: [42, 42],
  icon_pay_ok: [250, 250],
  icon_points_lottery: [40, 40],
  icon_points_title: [60, 14],
  icon_qiang: [45, 45],
  icon_red: [38, 34],
  icon_user_empty: [50, 50],
  icon_user_icon: [120, 120],
  icon_user_nan_c: [50, 50],
  icon_user_nan_x: [50, 50],
  icon_user_nv_c: [50, 50],
  icon_user_nv_x: [50, 50],
  launch_bg: [375, 812],
  login_bg: [375, 812],
  login_text: [200, 70],
  logo: [170, 170],
  'new_package_info/activity_bg': [375, 60],
  'new_package_info/xstg': [76, 20],
  'new_package_info/xsth': [76, 20],
  'message_center/icon_service': [36, 36],
  'order/order_qz': [16, 16],
  'plane/icon_plane_index': [343, 96],
  picture_missing: [32, 32],
  'points_draw/icon_full_bg': [268, 279],
  'points_draw/icon_lisi_heder': [345, 44],
  'points_draw/icon_mul': [48, 61],
  'points_draw/icon_point': [120, 120],
  'points_draw/icon_sin_bg': [250, 320],
  'points_draw/icon_turntable-bg': [375, 357],
  'points_draw/icon_turntable-btn_2': [153, 46],
  'points_draw/icon_turntable_0': [331, 331],
  'points_draw/icon_turntable_1': [331, 331],
  'points_draw/icon_turntable_2': [331, 331],
  'points_draw/icon_turntable_btn_line': [152, 54],
  'points_draw/icon_turntable_btn_unline': [152, 54],
  'points_draw/icon_turntable_l': [96, 110],
  'points_draw/icon_turntable_r': [66, 72],
  'rank/bg_rank': [172, 228],
  'rank/icon_list1': [33, 38],
  'rank/icon_list2': [33, 38],
  'rank/icon_list3': [33, 38],
  'rank/icon_list_more': [33, 38],
  'rank/icon_rank_d': [28, 28],
  'rank/rank1': [14, 17],
  'rank/rank2': [14, 17],
  'rank/rank3': [14, 17],
  rocket: [17, 7],
  'shop/bg_addr': [345, 92],
  'visa/material_type_file': [90, 90],
} satisfies Record<string, readonly [width: number, height: number]>

export type PictureName = keyof typeof sizes

// Written into the script, the drawings would hold up the first screen.
const files = import.meta.glob<string>(['./img/**', './anim/**'], { eager: true, import: 'default', query: '?no-inline' })
const urls = new Map(Object.entries(files).map(([path, url]) => [path.replace(/^\.\/(img\/)?|\.\w+$/g, ''), url]))

export const pictureNames = keysOf(sizes)

export function findPicture(name: PictureName): Picture {
  const [width, height] = sizes[name]
  return { url: urls.get(name) ?? '', width, height }
}

/**
 * Keeps copies of some drawings in the app: those that stand in for what doesn't arrive. Without a connection they
 * wouldn't arrive either.
 */
export async function keepAtHand(names: readonly PictureName[]): Promise<void> {
  for (const name of names) {
    const answer = await fetch(findPicture(name).url)
    if (answer.ok) urls.set(name, URL.createObjectURL(await answer.blob()))
  }
}
