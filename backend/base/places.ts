export interface Place {
  country: string
  province: string
  city: string
  district: string
  lat: number
  lng: number
}

const thailand = (province: string, district: string, lat: number, lng: number): Place => ({
  country: '泰国',
  province,
  city: province.replace(/府$/, ''),
  district,
  lat,
  lng,
})

const china = (province: string, city: string, district: string, lat: number, lng: number): Place => ({
  country: '中国',
  province,
  city,
  district,
  lat,
  lng,
})

const abroad = (country: string, city: string, lat: number, lng: number): Place => ({
  country,
  province: city,
  city,
  district: '',
  lat,
  lng,
})

/** Places of products, notes and map points. */
export const places = {
  普吉岛: thailand('普吉府', '普吉镇', 7.8804, 98.3923),
  普吉老城: thailand('普吉府', '塔拉亚路', 7.8846, 98.3896),
  卡塔海滩: thailand('普吉府', '卡伦', 7.8206, 98.298),
  卡伦海滩: thailand('普吉府', '卡伦', 7.8436, 98.2944),
  神仙半岛: thailand('普吉府', '拉威', 7.7587, 98.3047),
  珊瑚岛: thailand('普吉府', '拉威', 7.7472, 98.3683),
  皇帝岛: thailand('普吉府', '拉威', 7.6072, 98.3661),
  攀牙湾: thailand('攀牙府', '达瓜通', 8.2746, 98.5005),
  斯米兰群岛: thailand('攀牙府', '库拉布里', 8.6536, 97.6414),
  皮皮岛: thailand('甲米府', '皮皮岛', 7.7407, 98.7784),
  甲米: thailand('甲米府', '奥南', 8.0322, 98.8228),
  苏梅岛: thailand('素叻他尼府', '苏梅岛', 9.512, 100.0136),
  考索: thailand('素叻他尼府', '帕侬', 8.9367, 98.5306),
  清迈: thailand('清迈府', '清迈古城', 18.7883, 98.9853),
  因他农山: thailand('清迈府', '宗通', 18.5885, 98.487),
  曼谷: thailand('曼谷', '帕那空', 13.7563, 100.5018),
  考艾: thailand('呵叻府', '北冲', 14.4392, 101.3723),
  巴厘岛: abroad('印度尼西亚', '巴厘岛', -8.5069, 115.2625),
  马尔代夫: abroad('马尔代夫', '马累', 4.1755, 73.5093),
  岘港: abroad('越南', '岘港', 16.0544, 108.2022),
  京都: abroad('日本', '京都', 35.0116, 135.7681),
  姬路: abroad('日本', '姬路', 34.8394, 134.6939),
  登别: abroad('日本', '登别', 42.4128, 141.1066),
  圣托里尼: abroad('希腊', '圣托里尼', 36.4618, 25.3753),
  卡帕多奇亚: abroad('土耳其', '格雷梅', 38.6431, 34.8289),
  特罗姆瑟: abroad('挪威', '特罗姆瑟', 69.6492, 18.9553),
  松恩峡湾: abroad('挪威', '弗洛姆', 60.8628, 7.1138),
  羊角村: abroad('荷兰', '羊角村', 52.7399, 6.0774),
  皇后镇: abroad('新西兰', '皇后镇', -45.0312, 168.6626),
  香港: china('香港特别行政区', '香港', '油尖旺区', 22.2938, 114.1716),
  成都: china('四川省', '成都市', '锦江区', 30.6571, 104.0817),
  北京: china('北京市', '北京市', '东城区', 39.9042, 116.4074),
  上海: china('上海市', '上海市', '黄浦区', 31.2304, 121.4737),
  广州: china('广东省', '广州市', '天河区', 23.1291, 113.2644),
  三亚: china('海南省', '三亚市', '吉阳区', 18.2528, 109.5119),
  杭州: china('浙江省', '杭州市', '西湖区', 30.2741, 120.1551),
  乌镇: china('浙江省', '嘉兴市', '桐乡市', 30.7426, 120.4848),
  阳朔: china('广西壮族自治区', '桂林市', '阳朔县', 24.7785, 110.4966),
  敦煌: china('甘肃省', '酒泉市', '敦煌市', 40.1421, 94.6618),
  呼伦贝尔: china('内蒙古自治区', '呼伦贝尔市', '海拉尔区', 49.2122, 119.7657),
} satisfies Record<string, Place>

export type PlaceName = keyof typeof places
