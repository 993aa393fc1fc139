// Long work of which only the latest start counts, such as a search for a machine nearby. What an earlier start still
// waits for comes to nothing.

const over = Symbol('the attempt is over')

export type Attempt = ReturnType<Attempts['start']>

export class Attempts {
  private latest = 0

  /** Ends the running attempt. */
  end() {
    this.latest++
  }

  /** Begins an attempt, in place of an earlier one. */
  start() {
    const mine = ++this.latest
    const isActive = () => mine === this.latest
    const goOn = () => {
      if (!isActive()) throw over
    }
    /** Waits for a step. A step that fails ends the work, after `onFailure` has said so. */
    async function step<Result>(work: Promise<Result>, onFailure?: (failure: unknown) => unknown) {
      let result: Result
      try {
        result = await work
      } catch (failure) {
        goOn()
        await onFailure?.(failure)
        throw over
      }
      goOn()
      return result
    }
    return {
      isActive,
      step,
      /** The result, or nothing when the step fails; the work goes on. */
      try: <Result>(work: Promise<Result>) => step<Result | undefined>(work.catch(() => undefined)),
      /** Whether the step succeeds; the work goes on. */
      succeeds: (work: Promise<unknown>) =>
        step(
          work.then(
            () => true,
            () => false,
          ),
        ),
      pause: (ms: number) => step(new Promise<void>(resolve => setTimeout(resolve, ms))),
      /** Does the work as far as the attempt reaches. */
      async run(work: () => Promise<void>) {
        try {
          await work()
        } catch (reason) {
          if (reason !== over) throw reason
        }
      },
    }
  }
}
