// Contracts between agents and their customers.
import { mall } from '../server'
import { records } from '../world'

/** How many contracts wait for an agent, by user id. */
export const contractTodos = records('contractTodos', (): Record<number, number> => ({ 3: 2 }))

mall.post('/contract/todoCount', ({ world, account }) => ({ count: contractTodos(world)[account.userId] ?? 0 }))
