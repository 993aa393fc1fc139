// What the app's charts have in common.
import type { EChartsCoreOption } from 'echarts/core'

const quiet = { color: '#6b6b6b', fontSize: 11 }
/**
 * The slider of inView lies 6 to 12 pixels above the lower edge, within the 20 that are kept free
 * here.
 */
const grid = { left: 8, right: 12, top: 28, bottom: 20, outerBoundsMode: 'same', outerBoundsContain: 'axisLabel' }

/** Written as text, for it holds what servers and users have typed. */
function lines(texts: { text: string; colour?: string }[]) {
  const box = document.createElement('div')
  for (const { text, colour } of texts) {
    const line = document.createElement('div')
    line.textContent = text
    if (colour) Object.assign(line.style, { color: colour, fontWeight: 'bold' })
    box.append(line)
  }
  return box
}
const tooltip = { confine: true, trigger: 'axis', triggerOn: 'click', textStyle: { color: '#222', fontSize: 12 } }

/** Some of the points, which the finger moves along, and a bar that shows where they lie. */
function inView(count: number, from: number, all: number) {
  if (count >= all) return []
  // Both ends are inclusive: five points from 0 are those from 0 to 4.
  const part = { startValue: from, endValue: from + count - 1 }
  // Both parts control the same axis and start with the same range, so they move together: the
  // first takes the finger, the second shows the place. With zoomLock the range can be moved but
  // keeps its width.
  return [
    { ...part, type: 'inside', zoomLock: true, preventDefaultMouseMove: false, zoomOnMouseWheel: false },
    {
      ...part,
      type: 'slider',
      zoomLock: true,
      height: 6,
      bottom: 6,
      showDetail: false,
      brushSelect: false,
      handleSize: 0,
      showDataShadow: false,
      borderColor: 'transparent',
      fillerColor: '#d0d0d0',
      backgroundColor: '#f3f3f3',
      moveHandleSize: 0,
    },
  ]
}

export interface Column {
  label: string
  value: string
  /** What a touch tells. */
  told: { text: string; colour?: string }[]
}

/** Five columns side by side; further ones are behind them. */
export function columnChart(columns: Column[], colour: string): EChartsCoreOption {
  // The 0 is for an empty list, whose maximum would otherwise be -Infinity.
  const highest = Math.max(0, ...columns.map(({ value }) => Number(value)))
  // Rounded up to a multiple of 50, which the five steps of the axis divide evenly: 120 gives 150
  // in steps of 30, and 81 gives 100 in steps of 20. Up to 80 the axis stays at 80 in steps of 16,
  // so small values are not blown up to full height.
  const top = highest <= 80 ? 80 : Math.ceil(highest / 50) * 50
  return {
    grid,
    xAxis: {
      type: 'category',
      data: columns.map(({ label }) => label),
      axisLabel: { ...quiet, interval: 0 },
      axisTick: { show: false },
      splitLine: { show: true },
    },
    yAxis: {
      min: 0,
      max: top,
      interval: top / 5,
      axisLabel: { ...quiet, formatter: (value: number) => value.toFixed(2) },
    },
    dataZoom: inView(5, 0, columns.length),
    tooltip: { ...tooltip, formatter: ([{ dataIndex }]: { dataIndex: number }[]) => lines(columns[dataIndex].told) },
    series: {
      type: 'bar',
      data: columns.map(({ value }) => value),
      barMaxWidth: 28,
      itemStyle: { color: colour, borderRadius: [4, 4, 0, 0] },
      label: {
        show: true,
        position: 'top',
        fontSize: 11,
        // Shows the text as it came instead of the number drawn, so '3.50' keeps its last zero.
        formatter: ({ dataIndex }: { dataIndex: number }) => columns[dataIndex].value,
      },
    },
  }
}

/**
 * When all parts are 0, nothing is drawn: without stillShowZeroSum set to false the chart would
 * show them as equal slices.
 */
export const ringChart = (parts: { value: number; colour: string }[]): EChartsCoreOption => ({
  series: {
    type: 'pie',
    radius: ['48%', '92%'],
    silent: true,
    label: { show: false },
    stillShowZeroSum: false,
    data: parts.map(({ value, colour }) => ({ value, itemStyle: { color: colour } })),
  },
})

interface Curve {
  name: string
  /**
   * A null keeps its place on the time axis and leaves a gap in the line.
   */
  points: { at: string; value: number | string | null }[]
  /** How many points are in view, from the first. */
  count: number
}

/**
 * A single point makes no line, so its symbol is shown then; with more points the line does
 * without symbols.
 */
export const curveChart = ({ name, points, count }: Curve): EChartsCoreOption => ({
  grid,
  xAxis: {
    type: 'category',
    boundaryGap: false,
    data: points.map(({ at }) => at),
    axisLabel: { ...quiet, fontSize: 10, hideOverlap: true },
  },
  yAxis: { min: 0, axisLabel: { ...quiet, formatter: (value: number) => String(Math.round(value)) } },
  dataZoom: inView(count, 0, points.length),
  tooltip: {
    ...tooltip,
    triggerOn: 'mousemove|click',
    axisPointer: { type: 'cross', lineStyle: { type: 'dashed' }, crossStyle: { type: 'dashed' } },
    // Only a missing value reads '--'; a measured 0 is told as 0.
    formatter: ([{ dataIndex }]: { dataIndex: number }[]) =>
      lines([{ text: `${points[dataIndex].at} ${name}:${points[dataIndex].value ?? '--'}` }]),
  },
  series: {
    type: 'line',
    name,
    smooth: true,
    showSymbol: points.length === 1,
    data: points.map(({ value }) => value),
    color: '#f5a62d',
    lineStyle: { width: 2 },
  },
})
