/** Store actions that each put their argument into one field, unchanged. */
export function setters<State extends object>() {
  return <const Names extends Record<string, keyof State>>(names: Names) =>
    Object.fromEntries(
      Object.entries(names).map(([name, field]) => [
        name,
        function (this: State, value: State[keyof State]) {
          this[field] = value
        },
      ]),
    ) as unknown as { [Name in keyof Names]: (value: State[Names[Name]]) => void }
}
