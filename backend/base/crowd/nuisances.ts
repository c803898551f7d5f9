/** Accounts that the first seeded account has blocked, mostly touts. They wrote a single comment. */
export const nuisances = (
  [
    ['特价机票找我', 'avatar-sailboat'],
    ['普吉代购小美', 'avatar-big-earrings'],
    ['包车王师傅', 'avatar-cap-runner'],
    ['互关必回', 'avatar-cactus'],
    ['签证加急阿梅', 'avatar-headscarf'],
    ['杠上开花', 'avatar-grandpa'],
    ['乳胶枕厂家直发', 'avatar-turtle'],
    ['每日三条早安', 'avatar-grandma'],
    ['旅拍修图九块九', 'avatar-teen-curls'],
    ['尾单捡漏群主', 'avatar-moustache-uncle'],
    ['路过的搬运工', 'avatar-dog'],
    ['民宿托管陈姐', 'avatar-perm-auntie'],
    ['换汇不排队', 'avatar-pineapple'],
    ['这有什么好玩的', 'avatar-sunglasses'],
    ['帮我砍一刀', 'avatar-girl-pigtails'],
    ['海景房置业顾问', 'avatar-office-man'],
    ['免税店跑腿', 'avatar-flower-hair'],
    ['半夜刷屏的猫', 'avatar-cat'],
    ['里程回收老高', 'avatar-beanie-beard'],
    ['潜水证速成', 'avatar-boy-snorkel'],
    ['流量卡批发', 'avatar-teen-headphones'],
    ['点我领红包', 'avatar-toddler'],
    ['攻略代写工作室', 'avatar-bun-glasses'],
  ] as const
).map(([nickname, portrait], index) => ({ id: 901 + index, nickname, portrait, sex: 0 as const }))
