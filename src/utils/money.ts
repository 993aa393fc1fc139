// Amounts as they are written: added up and rounded by their decimals, not by the binary fractions behind them.

type Amount = number | string | null | undefined

/** What binary fractions leave behind, such as 1.8e-12, is nothing; so is what is no number. */
const exact = (amount: Amount) => (Math.abs(Number(amount)) >= 1e-6 ? Number(amount) : 0)

/** Writes an amount with a comma before every three digits of its whole part. */
export const fomatMoneyStyle = (amount: Amount) =>
  String((typeof amount === 'number' ? exact(amount) : amount) ?? '').replace(
    /(\d+)(\.\d+)?/g,
    (_, whole: string, fraction = '') => whole.replace(/\B(?=(\d{3})+$)/g, ',') + fraction,
  )

/** Its digits without the point, which stands so many places from the right. */
const scaled = (amount: Amount, places: number) => Math.round(Number(`${exact(amount)}e${places}`))
const placesOf = (amount: Amount) => String(exact(amount)).split('.')[1]?.length ?? 0

/** An amount to the nearest hundredth, always with two decimals; empty for none. */
export function formatMoney(amount: Amount) {
  if (amount === undefined || amount === null || amount === '' || Number.isNaN(Number(amount))) return ''
  return (scaled(amount, 2) / 100).toFixed(2)
}

/** Adds up; what is missing counts nothing. 1234.56 and 0.1 are 1234.66. */
export function sum(amounts: readonly Amount[] = []) {
  const places = Math.max(0, ...amounts.map(placesOf))
  return amounts.reduce<number>((total, amount) => total + scaled(amount, places), 0) / 10 ** places
}

/** What so many of a price cost. */
export const times = (price: Amount, count: Amount) => {
  const [ofPrice, ofCount] = [placesOf(price), placesOf(count)]
  return (scaled(price, ofPrice) * scaled(count, ofCount)) / 10 ** (ofPrice + ofCount)
}
