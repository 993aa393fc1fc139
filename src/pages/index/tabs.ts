// The tabs of each role that shares this home; cleaners have a home of their own.
import { defineAsyncComponent, type Component } from 'vue'
import type { Tab } from '@/components/TabBar.vue'

const sites = { title: '站点', icon: 'icon-index', iconChecked: 'icon-indexchecked' }
const faults = { title: '故障', icon: 'icon-fault1', iconChecked: 'icon-faultselect' }
const scan = { title: '扫码', icon: 'icon-saoma', iconChecked: 'icon-saoma' }
const me = { title: '我', icon: 'icon-me', iconChecked: 'icon-me_checked' }

export const tabSets: Record<string, readonly Tab[] | undefined> = {
  agent: [{ ...sites, type: 'agentIndex' }, scan, { ...me, type: 'agentMine' }],
  property: [{ ...sites, type: 'propertyIndex' }, scan, { ...me, type: 'propertyMine' }],
  operation: [{ ...faults, type: 'faultIndex' }, scan, { ...me, type: 'faultMine' }],
}

export const tabContents: Record<string, Component> = {
  agentIndex: defineAsyncComponent(() => import('../agent/children/index/Index.vue')),
  agentMine: defineAsyncComponent(() => import('../agent/children/mine/Index.vue')),
  propertyIndex: defineAsyncComponent(() => import('../property/children/index/Index.vue')),
  propertyMine: defineAsyncComponent(() => import('../property/children/mine/Index.vue')),
  faultIndex: defineAsyncComponent(() => import('../operation/children/fault/Index.vue')),
  faultMine: defineAsyncComponent(() => import('../operation/children/mine/Index.vue')),
}
