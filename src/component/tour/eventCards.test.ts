import { expect, test } from 'vitest'
import { eventCards } from './eventCards'

const place = { name: '海蚀洞', thumbnails: [{ url: 'small' }], covers: ['large'] }

test.each([
  ['the thumbnail before the cover', { event_type: 4, place_info: [place] }, [{ picture: 'small', title: '海蚀洞' }]],
  [
    'else the cover',
    { event_type: 5, hotel_info: [{ ...place, thumbnails: [] }] },
    [{ picture: 'large', title: '海蚀洞' }],
  ],
  [
    "a vehicle's icon, model and name",
    { event_type: 2, car_info: [{ model: '中巴', name: '或同级', covers: { icon: ['bus'] } }] },
    [{ picture: 'bus', title: '中巴', subtitle: '或同级' }],
  ],
  ['nothing from the list of another type', { event_type: 1, place_info: [place] }, []],
  ['nothing for a type without cards', { event_type: 3, place_info: [place] }, []],
])('an event shows %s', (_, event, cards) => {
  expect(eventCards(event)).toEqual(cards)
})
