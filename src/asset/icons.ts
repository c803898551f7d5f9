interface Icon {
  readonly icon: `icon-[${string}]`
  /** Without one it has the colour of the words around it. */
  readonly color?: string
  /** A pastel shape that shows from behind, at the lower right. */
  readonly shape?: { readonly icon: `icon-[${string}]`; readonly color: string }
}

/** A dark line with its shape behind it. */
const onShape = (line: Icon['icon'], shape: Icon['icon'], color: string): Icon => ({
  icon: line,
  color: '#3A4450',
  shape: { icon: shape, color },
})

/** The app's icons by name. The build takes in the icons that stand here, written out whole, and no others. */
export const icons = {
  arrow_back: { icon: 'icon-[mingcute--left-line]', color: '#FFFFFF' },
  arrow_down: { icon: 'icon-[mingcute--down-line]', color: '#999999' },
  arrow_forward: { icon: 'icon-[mingcute--right-line]', color: '#B5BCC4' },
  arrow_up: { icon: 'icon-[mingcute--up-line]', color: '#999999' },
  icon_1: { icon: 'icon-[mingcute--home-4-line]', color: '#B9C0C7' },
  icon_1_on: { icon: 'icon-[mingcute--home-4-fill]', color: '#5EBCD9' },
  icon_1_top: { icon: 'icon-[mingcute--arrow-to-up-line]', color: '#5EBCD9' },
  icon_2: { icon: 'icon-[mingcute--planet-line]', color: '#B9C0C7' },
  icon_2_on: { icon: 'icon-[mingcute--planet-fill]', color: '#5EBCD9' },
  icon_4: { icon: 'icon-[mingcute--video-line]', color: '#B9C0C7' },
  icon_4_on: { icon: 'icon-[mingcute--video-fill]', color: '#FFFFFF' },
  icon_5: { icon: 'icon-[mingcute--user-3-line]', color: '#B9C0C7' },
  icon_5_on: { icon: 'icon-[mingcute--user-3-fill]', color: '#5EBCD9' },
  icon_camera: { icon: 'icon-[mingcute--camera-line]', color: '#999999' },
  icon_close: { icon: 'icon-[mingcute--close-line]', color: '#FFFFFF' },
  icon_close1: { icon: 'icon-[mingcute--close-line]', color: '#999999' },
  icon_edit: { icon: 'icon-[mingcute--edit-line]', color: '#999999' },
  icon_fav: { icon: 'icon-[mingcute--star-fill]', color: '#FAAD14' },
  icon_full: { icon: 'icon-[mingcute--fullscreen-exit-line]', color: '#FFFFFF' },
  icon_kefu: { icon: 'icon-[mingcute--headphone-line]', color: '#5EBCD9' },
  icon_kefu_black: { icon: 'icon-[mingcute--headphone-line]' },
  icon_location: { icon: 'icon-[mingcute--location-fill]', color: '#5EBCD9' },
  icon_menu_address: onShape('icon-[mingcute--location-2-line]', 'icon-[mingcute--location-2-fill]', '#B5E8CC'),
  icon_menu_journey: onShape('icon-[mingcute--route-line]', 'icon-[mingcute--route-fill]', '#A9E3F3'),
  icon_menu_like: onShape('icon-[mingcute--star-line]', 'icon-[mingcute--star-fill]', '#FFE08F'),
  icon_menu_lingquan: onShape('icon-[mingcute--coupon-line]', 'icon-[mingcute--coupon-fill]', '#FFC3B0'),
  icon_menu_myquan: onShape('icon-[mingcute--ticket-line]', 'icon-[mingcute--ticket-fill]', '#FFE08F'),
  icon_menu_pingjia: onShape('icon-[mingcute--edit-2-line]', 'icon-[mingcute--edit-2-fill]', '#A9E3F3'),
  icon_menu_setting: onShape('icon-[mingcute--settings-3-line]', 'icon-[mingcute--settings-3-fill]', '#D3C8F7'),
  icon_menu_task: onShape('icon-[mingcute--task-line]', 'icon-[mingcute--task-fill]', '#B5E8CC'),
  icon_menu_youke: onShape('icon-[mingcute--idcard-line]', 'icon-[mingcute--idcard-fill]', '#D3C8F7'),
  icon_msg_black: { icon: 'icon-[mingcute--chat-3-line]' },
  icon_order_1: onShape('icon-[mingcute--wallet-4-line]', 'icon-[mingcute--wallet-4-fill]', '#FFC3B0'),
  icon_order_2: onShape('icon-[mingcute--calendar-time-add-line]', 'icon-[mingcute--calendar-time-add-fill]', '#A9E3F3'),
  icon_order_3: onShape('icon-[mingcute--luggage-line]', 'icon-[mingcute--luggage-fill]', '#FFE08F'),
  icon_order_4: onShape('icon-[mingcute--chat-1-line]', 'icon-[mingcute--chat-1-fill]', '#B5E8CC'),
  icon_order_5: onShape('icon-[mingcute--refund-cny-line]', 'icon-[mingcute--refund-cny-fill]', '#D3C8F7'),
  icon_play: { icon: 'icon-[mingcute--play-fill]', color: '#FFFFFF' },
  icon_points_shopping: { icon: 'icon-[fluent-emoji-flat--shopping-bags]' },
  icon_points_sign: { icon: 'icon-[fluent-emoji-flat--calendar]' },
  icon_search: { icon: 'icon-[mingcute--search-line]', color: '#999999' },
  icon_share: { icon: 'icon-[mingcute--share-forward-line]' },
  icon_silence: { icon: 'icon-[mingcute--volume-mute-fill]', color: '#FFFFFF' },
  icon_silence_off: { icon: 'icon-[mingcute--volume-fill]', color: '#FFFFFF' },
  icon_tip: { icon: 'icon-[mingcute--information-line]', color: '#FD7603' },
  icon_video_play: { icon: 'icon-[mingcute--play-circle-fill]', color: '#FFFFFF' },
  'rank/icon_dh': { icon: 'icon-[mingcute--phone-line]', color: '#5EBCD9' },
  'order/order_tc': { icon: 'icon-[fluent-emoji-flat--desert-island]' },
} satisfies Record<string, Icon>

export type IconName = keyof typeof icons

export const findIcon = (name: IconName): Icon => icons[name]
