// The small world that the stand-in servers answer from. Each test has one of its own.

const seeds = new Map<string, (world: World) => unknown>()
const beginnings: ((world: World) => void)[] = []

/** How an endpoint behaves other than usual, until a test says otherwise. */
export interface Trouble {
  /** Milliseconds before the answer. */
  delay?: number
  status?: number
  /** Answers this instead. */
  body?: unknown
  /** Never answers. */
  silent?: boolean
  /** Does what is asked, but its answer is lost on the way. */
  lost?: boolean
}

export class World {
  private readonly records = new Map<string, unknown>()
  private readonly coming: { name: string; happen: () => void }[] = []
  private lastId = 1000
  /** By path. */
  readonly trouble: Record<string, Trouble> = {}
  /** Every request that arrived, for tests that look at what was sent. */
  readonly requests: { method: string; path: string; query: Record<string, string>; body: unknown }[] = []

  /** When run by hand, outside events happen by themselves after a moment; in a test, when the test says so. */
  constructor(readonly byHand: boolean) {
    for (const begin of beginnings) begin(this)
  }

  /** The records of a name, made when first asked for. */
  of<T>(name: string): T {
    if (!this.records.has(name)) {
      const seed = seeds.get(name)
      if (!seed) throw new Error(`the world knows no ${name}`)
      this.records.set(name, seed(this))
    }
    return this.records.get(name) as T
  }

  nextId = () => ++this.lastId

  /** Something that happens outside the app: a payment arrives, a device answers, the warehouse ships. */
  later(name: string, happen: () => void, after = 2000) {
    if (!this.byHand) return void this.coming.push({ name, happen })
    setTimeout(() => {
      // What fails by itself, or is refused because a user was quicker, must not take the servers down.
      try {
        happen()
      } catch (error) {
        console.error(`${name}:`, error)
      }
    }, after)
  }

  /** Lets all that waits under a name happen now; says how many things that were. */
  happen(name: string) {
    const due = this.coming.filter(event => event.name === name)
    for (const event of due) {
      this.coming.splice(this.coming.indexOf(event), 1)
      event.happen()
    }
    return due.length
  }
}

/** Declares records of the world; returns how to reach them. */
export function records<T>(name: string, seed: (world: World) => T) {
  seeds.set(name, seed)
  return (world: World) => world.of<T>(name)
}

/** Declares what goes on in every world from its first moment. */
export const fromTheStart = (begin: (world: World) => void) => void beginnings.push(begin)
