/** What a stored record holds of the fields that an empty form has. What it lacks stays absent. */
export const heldOf = <Form extends object>(empty: Form, record: { [Field in keyof Form]?: unknown }) =>
  Object.fromEntries(Object.keys(empty).map(name => [name, record[name as keyof Form]])) as Partial<Form>
