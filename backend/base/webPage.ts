import { html, raw } from 'hono/html'

const LOOK = `:root { font: 14px/1.5 system-ui, 'PingFang SC', 'Noto Sans CJK SC', sans-serif; color: #333; background: #f7f9fd }`

/** A page that the back end shows by itself, outside the app. */
export const webPage = (title: string, style: string, body: unknown) =>
  html`<!doctype html><html lang="zh-CN"><meta charset="utf-8"><meta name="viewport" content="width=device-width">
    <title>${title}</title><link rel="icon" href="data:,"><style>${raw(LOOK + style)}</style>${body}</html>`
