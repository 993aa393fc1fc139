// What a form asks for, in the order in which it is told.
import { nextTick, useTemplateRef } from 'vue'
import { nameField } from '@/framework/dialogs'

/** Zero is a value; blanks and empty lists are none. */
const isMissing = (value: unknown) => !String(value ?? '').trim()

/** What is missing, in words, with the part of the form where it belongs: an element with this data-part. */
export type Missing = readonly [part: string, message: string | false | undefined]

/** The first field without a value, by the words that ask for it. */
export const firstMissing = <Form extends object>(
  form: Form,
  wanted: readonly (readonly [field: keyof Form, message: string])[],
) => wanted.find(([field]) => isMissing(form[field]))?.[1]

/** Each field with the words that ask for it; its name is that of its part. */
export const missingFields = <Form extends object>(form: Form, wanted: { [Field in keyof Form]?: string }) =>
  Object.entries(wanted).map(([field, message]): Missing => [
    field,
    isMissing(form[field as keyof Form]) && (message as string),
  ])

/**
 * Tells the first thing that is missing and brings it into sight. What holds the parts bears ref="parts"; useSubmit takes the
 * answer as its `check`.
 */
export function useChecks(checks: () => readonly Missing[]) {
  const parts = useTemplateRef<HTMLElement>('parts')

  async function show(part: string) {
    const find = () => parts.value?.querySelector(`[data-part="${part}"]`)
    for (const fold of parts.value?.querySelectorAll<HTMLElement>('.collaspe > header [aria-expanded="false"]') ?? []) {
      if (find()) break
      fold.click()
      await nextTick()
      if (!find()) fold.click()
    }
    const field = find()
    if (field) nameField(field)
  }

  return () => {
    const [part, message] = checks().find(([, message]) => message) ?? []
    if (part) void show(part)
    return message
  }
}
