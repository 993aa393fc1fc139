import { inject, provide, type InjectionKey } from 'vue'

const readingKey: InjectionKey<true> = Symbol('reading')

/** A cell asks whether it is only read. */
export const useReading = () => inject(readingKey, false)
export const provideReading = () => provide(readingKey, true)
