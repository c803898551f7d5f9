/** How the app opens the address of an advert or a channel. */
export const OUTSIDE = 1
export const IN_APP = 2
