// The tabs of each role that shares this home; cleaners have a home of their own.
import type { Component } from 'vue'
import type { Tab } from '@/components/home/TabBar.vue'
import AgentIndex from '../agent/children/index/Index.vue'
import AgentMine from '../agent/children/mine/Index.vue'
import FaultIndex from '../operation/children/fault/Index.vue'
import FaultMine from '../operation/children/mine/Index.vue'
import PropertyIndex from '../property/children/index/Index.vue'
import PropertyMine from '../property/children/mine/Index.vue'

const sites = { title: '站点', icon: 'icon-index', iconChecked: 'icon-indexchecked' }
const faults = { title: '故障', icon: 'icon-fault1', iconChecked: 'icon-faultselect' }
const scan = { title: '扫码', icon: 'icon-saoma', iconChecked: 'icon-saoma' }
const me = { title: '我', icon: 'icon-me', iconChecked: 'icon-me_checked' }

export const tabSets = {
  agent: [{ ...sites, type: 'agentIndex' }, scan, { ...me, type: 'agentMine' }],
  property: [{ ...sites, type: 'propertyIndex' }, scan, { ...me, type: 'propertyMine' }],
  operation: [{ ...faults, type: 'faultIndex' }, scan, { ...me, type: 'faultMine' }],
} satisfies Record<string, readonly [Tab & { type: string }, ...Tab[]]>

export type TabbedRole = keyof typeof tabSets
export const hasTabs = (role?: string): role is TabbedRole => !!role && role in tabSets

export const tabContents: Record<string, Component> = {
  agentIndex: AgentIndex,
  agentMine: AgentMine,
  propertyIndex: PropertyIndex,
  propertyMine: PropertyMine,
  faultIndex: FaultIndex,
  faultMine: FaultMine,
}
