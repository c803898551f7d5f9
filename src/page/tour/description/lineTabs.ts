/** The tabs that lead to the parts of `LineSections`. */
export const LINE_TABS = ['特色', '行程', '费用', '须知', '评价'] as const
