// Nobody can update the browsers inside these apps.
if (/MicroMessenger| QQ\/|Weibo|AlipayClient/.test(navigator.userAgent)) {
  document.querySelector('.outdated').innerHTML += '<br>或点右上角“…”，在浏览器中打开'
}

// WeChat on Android enlarges the words alone, which then lie over each other.
const keepSize = () => window.WeixinJSBridge.invoke('setFontSizeCallback', { fontSize: 0 })
const keepSizeInWeChat = () => {
  keepSize()
  window.WeixinJSBridge.on('menu:setfont', keepSize)
}
if (window.WeixinJSBridge) keepSizeInWeChat()
else document.addEventListener('WeixinJSBridgeReady', keepSizeInWeChat)

// The phone itself tells: a keyboard also makes a page wider than high. Tablets may lie on their side.
const noteTurn = () => {
  document.documentElement.dataset.held = screen.orientation.type
}
if (screen.orientation && Math.min(screen.width, screen.height) < 600) {
  noteTurn()
  screen.orientation.onchange = noteTurn
}
