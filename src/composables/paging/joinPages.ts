/**
 * What each page adds to those before. Rows that came on top meanwhile have pushed known ones onto the next page, and some
 * servers give the last page again for the one beyond it: what is there already counts once. Lines of a log may read alike,
 * so of these only a whole page can be known.
 */
export function joinPages<Row>(pages: Row[][], areLines = false): Row[][] {
  const known = new Set<string>()
  return pages.map(rows => {
    const whole = areLines && JSON.stringify(rows)
    const texts = rows.map(row => whole || JSON.stringify(row))
    const added = rows.filter((_, nth) => !known.has(texts[nth]))
    texts.forEach(text => known.add(text))
    return added
  })
}
