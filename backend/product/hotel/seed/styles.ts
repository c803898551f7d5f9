import type { PictureName } from '../../../base/pictureNames.ts'

export type Setting = 'coast' | 'town'

/** A kind of house: its picture, the end of its name, its stars, what a night about costs, and what it is known for. */
export type Style = [picture: PictureName, kind: string, english: string, stars: number, price: number, pride: string]

/** Their order keeps pictures with a similar light from being neighbours, in lists of one column and of two. */
export const styles: Record<Setting, Style[]> = {
  coast: [
    ['beach-villa', '沙滩别墅', 'Beach Villas', 5, 690, '私人沙滩'],
    ['stilt-villas', '水上屋', 'Water Villas', 5, 970, '无边泳池'],
    ['garden-lodge', '花园小筑', 'Garden Lodge', 4, 460, '热带花园'],
    ['cliff-hotel', '悬崖酒店', 'Cliff Hotel', 5, 890, '无边泳池'],
    ['hotel-outside-pool-villa-sunset', '泳池别墅', 'Pool Villas', 5, 1480, '私家泳池'],
    ['family-resort', '亲子度假村', 'Family Resort', 4, 530, '亲子乐园'],
    ['hotel-outside-shophouses-night', '青年旅舍', 'Hostel', 1, 80, '公共厨房'],
    ['hotel-outside-terraces-dawn', '海景酒店', 'Seaview Hotel', 4, 380, '屋顶酒吧'],
    ['hotel-outside-water-villa-day', '泻湖别墅', 'Lagoon Villas', 5, 2180, '私人沙滩'],
    ['hotel-outside-resort-dusk', '山景酒店', 'Hillside Hotel', 3, 270, '免费班车'],
    ['hotel-outside-shophouses-day', '骑楼客栈', 'Heritage Inn', 2, 150, '自行车租借'],
    ['hotel-outside-beach-villa-sunset', '海边民宿', 'Beach House', 0, 220, '烧烤露台'],
    ['hotel-outside-resort-day', '度假酒店', 'Resort', 4, 610, '儿童乐园'],
    ['hotel-outside-golden-domes-dusk', '皇家水疗度假村', 'Royal Resort & Spa', 5, 1120, '水疗中心'],
    ['hotel-outside-teak-pavilion-dawn', '柚木山居', 'Teak Retreat', 3, 330, '瑜伽课'],
    ['hotel-outside-forest-cabins-night', '林间木屋', 'Forest Cabins', 2, 190, '观星平台'],
    ['hotel-outside-blue-domes-day', '蓝顶酒店', 'Blue Dome Hotel', 4, 720, '无边泳池'],
  ],
  town: [
    ['courtyard-inn', '庭院酒店', 'Courtyard Hotel', 4, 430, '茶室'],
    ['hotel-outside-twin-towers-day', '国际大酒店', 'Grand Hotel', 5, 860, '无边泳池'],
    ['hotel-outside-mansion-autumn', '湖畔公馆', 'Lakeside Mansion', 5, 1280, '下午茶'],
    ['garden-lodge', '花园酒店', 'Garden Hotel', 4, 370, '亲子乐园'],
    ['hotel-outside-shophouses-night', '青年旅舍', 'Hostel', 1, 70, '公共厨房'],
    ['hotel-outside-mansion-spring', '洋房酒店', 'Villa Hotel', 4, 560, '下午茶'],
    ['hotel-outside-courtyard-dawn', '客栈', 'Inn', 2, 160, '茶室'],
    ['city-tower', '高空景观酒店', 'Skyline Hotel', 5, 720, '屋顶酒吧'],
    ['hotel-outside-shophouses-day', '老街民宿', 'Guesthouse', 0, 210, '自行车租借'],
    ['hotel-outside-teak-pavilion-dawn', '温泉别院', 'Hot Spring Retreat', 4, 640, '温泉'],
    ['hotel-outside-harbour-tower-night', '江景酒店', 'Riverview Hotel', 3, 290, '自助洗衣'],
    ['hotel-outside-resort-dusk', '精品酒店', 'Boutique Hotel', 3, 250, '免费班车'],
  ],
}

/** The middle of a hotel's name. */
export const motifs: Record<Setting, [name: string, english: string][]> = {
  coast: [
    ['椰风', 'Palm Breeze'],
    ['落日', 'Sundown'],
    ['莲池', 'Lotus Pond'],
    ['白帆', 'White Sail'],
    ['月湾', 'Moon Bay'],
    ['浪花', 'Little Waves'],
    ['拾贝', 'Seashell'],
    ['晨光', 'First Light'],
    ['珊瑚', 'Coral'],
    ['鸡蛋花', 'Frangipani'],
    ['信风', 'Trade Wind'],
    ['听涛', 'Surfsong'],
    ['海星', 'Starfish'],
  ],
  town: [
    ['听雨', 'Rainsong'],
    ['云锦', 'Brocade'],
    ['银杏', 'Ginkgo'],
    ['竹里', 'Bamboo'],
    ['慢巷', 'Slow Lane'],
    ['芙蓉', 'Hibiscus'],
    ['望月', 'Moonview'],
    ['星河', 'Starlight'],
    ['小满', 'Early Summer'],
    ['青瓦', 'Grey Tile'],
    ['栖云', 'Cloud Nest'],
    ['桂语', 'Osmanthus'],
    ['南风', 'South Wind'],
  ],
}
