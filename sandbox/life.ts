// Records that people hand on to one another: who may do what in which state, whose turn it is, and what each step
// changes and writes into the log. A kind says how it differs, as data.
import type { Account } from './people/accounts'
import { refuse } from './server'
import type { World } from './world'

export interface LogEntry {
  operationTheme: number
  operationTime: number
  /** Who did it. */
  userId?: number
  userName: string
  memo: string
  [field: string]: unknown
}
interface Someone {
  userId: number
  userName: string
}
/** What the log keeps of a step beside its time and operator. */
type Said = { at?: number; memo?: string; [field: string]: unknown }

interface Kind<Thing, State extends keyof Thing, Role extends string, Flag extends string, Step extends string> {
  /** The field that holds the state. */
  state: State
  log(thing: Thing): LogEntry[]
  /** Who has which part in a record's life. */
  people(world: World, thing: Thing): Record<Role, readonly Someone[]>
  /** By the flags that lists carry: who may do it, and in which states. Each action asks them again. */
  rights: Record<Flag, readonly [who: NoInfer<Role>, ...during: number[]]>
  /** Of these nobody waits for the user. */
  optional: readonly NoInfer<Flag>[]
  /** The theme that a step has in the log, and the state to which it leads. */
  steps: Record<Step, readonly [theme: number, state?: number]>
}

export function lifeOf<Thing, State extends keyof Thing, Role extends string, Flag extends string, Step extends string>(
  kind: Kind<Thing, State, Role, Flag, Step>,
) {
  const flags = Object.keys(kind.rights) as Flag[]
  const stateOf = (thing: Thing) => thing[kind.state] as number

  const may = (world: World, thing: Thing, { userId }: Pick<Account, 'userId'>, flag: Flag) => {
    const [who, ...during] = kind.rights[flag]
    return during.includes(stateOf(thing)) && kind.people(world, thing)[who].some(one => one.userId === userId)
  }

  return {
    may,
    flags: (world: World, thing: Thing, account: Account) =>
      Object.fromEntries(flags.map(flag => [flag, may(world, thing, account, flag)])) as Record<Flag, boolean>,

    /** Refuses whoever may not, or not now. */
    allow(world: World, thing: Thing | undefined, account: Account, flag: Flag) {
      if (!thing) refuse('单据不存在')
      return may(world, thing, account, flag) ? thing : refuse('单据状态已变更，请刷新后重试')
    },

    isDue: (world: World, thing: Thing, account: Account) =>
      flags.some(flag => !kind.optional.includes(flag) && may(world, thing, account, flag)),
    /** Whose turn it is, by name. */
    waitingFor(world: World, thing: Thing) {
      const due = flags.find(flag => !kind.optional.includes(flag) && kind.rights[flag].includes(stateOf(thing)))
      const staff = due ? kind.people(world, thing)[kind.rights[due][0]] : []
      return staff.map(({ userName }) => userName).join(',')
    },

    /** Somebody takes a record a step on. */
    step(thing: Thing, name: Step, by: Partial<Someone>, { at = Date.now(), memo = '', ...more }: Said = {}) {
      const [operationTheme, state = stateOf(thing)] = kind.steps[name]
      Object.assign(thing as object, { [kind.state]: state })
      const { userId, userName = '' } = by
      kind.log(thing).push({ operationTheme, operationTime: at, userId, userName, memo: memo ?? '', ...more })
    },
  }
}
