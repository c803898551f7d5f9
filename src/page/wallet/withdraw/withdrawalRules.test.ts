import { expect, test } from 'vitest'
import { typeKey, whyNotAmount, whyNotBound } from './withdrawalRules'

test.each([
  ['', '.', 100, ''],
  ['0', '0', 100, '0'],
  ['0', '.', 100, '0.'],
  ['0', '9', 3, '9'],
  ['12.', '.', 100, '12.'],
  ['12.53', '7', 100, '12.53'],
  ['10', '5', 100, undefined],
  ['100', '.', 100, '100.'],
  ['9.99', '9', 9.99, undefined],
  ['999', '9', Number.NaN, '9999'],
])('%j and the key %s, up to %d: %j', (amount, key, limit, typed) => {
  expect(typeKey(amount, key, limit)).toBe(typed)
})

test.each([
  ['19.99', '20.00', '最低提现额度为20.00元'],
  ['20.', '20.00', undefined],
  ['49', undefined, '最低提现额度为50元'],
  ['268.5', 20, undefined],
  ['268.51', 20, '可提现余额不足'],
])('%j with the minimum %j: %s', (amount, min_allow, refusal) => {
  expect(whyNotAmount(amount, { wallet: '268.50', min_allow })).toBe(refusal)
})

test.each([
  [2, { wx: 0, ali: 1 }, '该应用未绑定微信账户'],
  [3, { ali: 1, ali_openid: 0 }, '为了正常提现，请先解绑支付宝，再重新绑定'],
  [3, { wx: 0, ali: 1, ali_openid: '2088' }, undefined],
  [2, undefined, undefined],
  [1, { wx: 0, ali: 0 }, undefined],
] as const)('the way %i with the bindings %j: %s', (pay_type, bindings, complaint) => {
  expect(whyNotBound({ pay_type }, bindings)).toBe(complaint)
})
