// Many phones are small, and many users set large text.
import { afterEach, expect, test } from 'vitest'
import { openApp, page, type people } from '../support/app'

/** Makes text larger as a phone's web view does, and nothing but text. Returns how to end it. */
function enlargeText(by: number) {
  const rules = [...document.styleSheets].flatMap(sheet => [...sheet.cssRules])
  const enlarged = rules.flatMap(rule => {
    // A larger font size on :root would stretch every length given in rem, not only text, and
    // would enlarge rem text twice: 1.3 × 1.3 = 1.69.
    if (!(rule instanceof CSSStyleRule) || rule.selectorText === ':root') return []
    const { style } = rule
    const size = style.fontSize
    // Sizes in em or percent already follow their parent, so enlarging them here would count
    // twice.
    if (!/px|rem|var/.test(size)) return []
    style.fontSize = `calc(${size} * ${by})`
    return () => (style.fontSize = size)
  })
  document.body.style.fontSize = `${14 * by}px`
  return () => {
    enlarged.forEach(undo => undo())
    document.body.style.fontSize = ''
  }
}

/** The buttons that cannot be seen and tapped as a whole, wherever the page is scrolled. */
function outOfReach() {
  // An element that is not displayed has no offsetParent and is left out.
  const buttons = [...document.querySelectorAll<HTMLElement>('.page.top button')].filter(button => button.offsetParent)
  const hidden = buttons.filter(button => {
    // Up and down only: scrollIntoView also moves what nobody can push aside.
    const content = button.closest('.content')
    // Brings the button's top to the middle of the screen. With a top of 900 on a screen 568 high,
    // the content scrolls on by 900 - 284 = 616.
    if (content) content.scrollTop += button.getBoundingClientRect().top - innerHeight / 2
    const { left, right, top, bottom } = button.getBoundingClientRect()
    const isThere = (x: number) => button.contains(document.elementFromPoint(x, (top + bottom) / 2))
    // Looks 2 px inside both edges and at the centre. Off the screen elementFromPoint gives null,
    // which no button contains, so a button that is cut off counts just like one that is covered.
    return ![left + 2, (left + right) / 2, right - 2].every(isThere)
  })
  return hidden.map(button => button.ariaLabel ?? button.textContent)
}

let end = () => {}
afterEach(async () => {
  end()
  await page.viewport(375, 812)
})

const pages: [what: string, who: keyof typeof people, address: string, shows: string, isTapped?: true][] = [
  ['a new restroom', 'agent', '/pages/common/siteInvestigation/toiletSetup/index', '+ 添加卫生间', true],
  ['a dispenser in hand', 'operation', '/pages/common/operScan/index?no=30010001&type=d2', '测试出纸'],
]
test.for(['a small phone', 'large text'].flatMap(on => pages.map(page => [on, ...page] as const)))(
  'with %s every button of %s can be tapped',
  async ([on, , who, address, shows, isTapped]) => {
    if (on === 'a small phone') await page.viewport(320, 568)
    await openApp(address, who)
    const text = page.top().getByText(shows).first()
    await expect.element(text).toBeVisible()
    if (isTapped) await text.click()
    // Changes only style rules that are loaded by now, so it has to follow the opening of the
    // page.
    if (on === 'large text') end = enlargeText(1.3)
    expect(outOfReach()).toEqual([])
  },
)

test.for<[address: string, who: keyof typeof people, shows: string | RegExp]>([
  ['/pages/cleaning/index?page=task', 'cleaner', '结束任务'],
  ['/pages/common/bills/billsCustomer', 'agent', /^已付款\(\d/],
])('on %s large words stay within their buttons on a small phone', async ([address, who, shows]) => {
  await page.viewport(320, 568)
  await openApp(address, who)
  await expect.element(page.top().getByText(shows)).toBeVisible()
  end = enlargeText(1.3)
  const words = document.createRange()
  // The range measures the words themselves, which may be wider than the button around them. One
  // pixel of rounding is allowed.
  const tooSmall = [...document.querySelectorAll('.page.top button')].filter(button => {
    words.selectNodeContents(button)
    const [inner, outer] = [words, button].map(one => one.getBoundingClientRect())
    return inner.left < outer.left - 1 || inner.right > outer.right + 1 || inner.bottom > outer.bottom + 1
  })
  expect(tooSmall.map(({ textContent }) => textContent)).toEqual([])
})
