interface Icon {
  readonly icon: `icon-[${string}]`
  /** Without one it has the colour of the words around it. */
  readonly color?: string
  /** A pastel shape that shows from behind, at the lower right. */
  readonly shape?: { readonly icon: `icon-[${string}]`; readonly color: string }
}

/** The app's icons by name. The build takes in the icons that stand here, written out whole, and no others. */
export const icons = {
  arrow_back: { icon: 'icon-[mingcute--left-line]', color: '#FFFFFF' },
  arrow_down: { icon: 'icon-[mingcute--down-line]', color: '#999999' },
  arrow_forward: { icon: 'icon-[mingcute--right-line]', color: '#B5BCC4' },
  arrow_up: { icon: 'icon-[mingcute--up-line]', color: '#999999' },
  icon_close1: { icon: 'icon-[mingcute--close-line]', color: '#999999' },
  icon_fav: { icon: 'icon-[mingcute--star-fill]', color: '#FAAD14' },
  icon_kefu: { icon: 'icon-[mingcute--headphone-line]', color: '#5EBCD9' },
  icon_kefu_black: { icon: 'icon-[mingcute--headphone-line]' },
  icon_location: { icon: 'icon-[mingcute--location-fill]', color: '#5EBCD9' },
  icon_order_1: {
    icon: 'icon-[mingcute--wallet-4-line]',
    color: '#3A4450',
    shape: { icon: 'icon-[mingcute--wallet-4-fill]', color: '#FFC3B0' },
  },
  icon_search: { icon: 'icon-[mingcute--search-line]', color: '#999999' },
  icon_share: { icon: 'icon-[mingcute--share-forward-line]' },
  icon_tip: { icon: 'icon-[mingcute--information-line]', color: '#FD7603' },
  'rank/icon_dh': { icon: 'icon-[mingcute--phone-line]', color: '#5EBCD9' },
  'order/order_tc': { icon: 'icon-[fluent-emoji-flat--desert-island]' },
} satisfies Record<string, Icon>

export type IconName = keyof typeof icons

export const findIcon = (name: IconName): Icon => icons[name]
