/*
 * Checks `initialOf` against Chinese names grouped by the letter they must stand under, among them
 * some whose first character has several readings, such as 长沙 and 重庆, and some that begin with
 * Latin letters.
 */
import { expect, test } from 'vitest'
import { initialOf } from '@/utils/pinyin'

test('names stand under the initial of their reading, whatever does not begin with a letter under "#"', () => {
  const names = {
    A: '安庆 啊',
    B: '北京 八一路 亳州',
    C: '长沙 重庆 成都',
    D: '大连 都江堰',
    E: '鄂尔多斯',
    F: '佛山',
    G: '广州',
    H: '杭州 哈尔滨',
    I: 'IFC中心',
    J: '济南',
    K: '开封 咖啡街',
    L: '六安 兰州 泸州',
    M: '绵阳 妈祖庙',
    N: '南京',
    O: '欧洲城',
    P: '莆田',
    Q: '青岛 衢州',
    R: '日照',
    S: '上海 三亚 沈阳',
    T: '天津',
    W: '武汉',
    X: '厦门 西安 x1',
    Y: '银川 扬州',
    Z: '郑州 做饭',
    '#': '19楼 （旧）站点 ☆',
  }
  for (const [letter, texts] of Object.entries(names))
    for (const name of texts.split(' ')) expect(initialOf(name), name).toBe(letter)
  // Empty text has no first character, yet must get a group.
  expect(initialOf('')).toBe('#')
})
