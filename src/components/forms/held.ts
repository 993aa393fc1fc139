/** What a stored record holds of the fields that an empty form has. What it lacks stays absent. */
export const heldOf = <Form extends object>(empty: Form, record: { [Field in keyof Form]?: unknown }) =>
  Object.fromEntries(Object.keys(empty).map(name => [name, record[name as keyof Form]])) as Partial<Form>

/** An empty form, filled with what a stored record holds. What that lacks, or leaves empty, stays as a new one has it. */
export const filledFrom = <Form extends object>(empty: Form, record: { [Field in keyof Form]?: unknown }) =>
  Object.fromEntries(
    Object.entries(empty).map(([name, value]) => {
      const held = record[name as keyof Form]
      return [name, [undefined, null, ''].includes(held as null) ? (value as unknown) : held]
    }),
  ) as Form

/** All of a form but some fields: what is new in it is sent without a further word. */
export const without = <Form extends object, Field extends keyof Form>(form: Form, ...fields: Field[]) =>
  Object.fromEntries(Object.entries(form).filter(([name]) => !fields.includes(name as Field))) as Omit<Form, Field>
