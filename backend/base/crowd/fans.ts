/** Accounts that follow the first seeded account. They read, and write no notes. */
export const fans = (
  [
    ['半糖去冰', 'avatar-girl-pigtails', 2],
    ['周末就出发', 'avatar-cap-runner', 1],
    ['南风知我意', 'avatar-big-earrings', 2],
    ['老许的旅行箱', 'avatar-grandpa', 1],
    ['一只想飞的龟', 'avatar-turtle', 0],
    ['卷毛小野', 'avatar-teen-curls', 1],
    ['阿依的相册', 'avatar-headscarf', 2],
    ['带娃看世界', 'avatar-toddler', 2],
    ['退休第一年', 'avatar-grandma', 2],
    ['年假还剩三天', 'avatar-office-man', 1],
    ['橘子不加糖', 'avatar-cat', 2],
    ['晒不黑的鱼', 'avatar-boy-snorkel', 1],
    ['胶片里的海', 'avatar-bun-glasses', 2],
    ['顺风号船长', 'avatar-sailboat', 1],
    ['耳机里的远方', 'avatar-teen-headphones', 2],
    ['山野老赵', 'avatar-beanie-beard', 1],
    ['菠萝炒饭', 'avatar-pineapple', 0],
    ['鸡蛋花开了', 'avatar-flower-hair', 2],
    ['柴柴想出门', 'avatar-dog', 0],
    ['墨镜不离身', 'avatar-sunglasses', 1],
    ['芳姨的慢生活', 'avatar-perm-auntie', 2],
    ['沙漠里的绿', 'avatar-cactus', 0],
    ['茶餐厅强叔', 'avatar-moustache-uncle', 1],
    ['草帽和风', 'avatar-straw-hat', 2],
  ] as const
).map(([nickname, portrait, sex], index) => ({ id: 301 + index, nickname, portrait, sex, phone: '' }))
