// The dealer companies, as lists are narrowed by them.
import { agents } from '../devices/detections'
import { mall } from '../server'

mall.post('/agentOrder/queryAgent', () => agents)
