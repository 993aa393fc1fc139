// Of what can be done with a machine: open and use it, its output, its place, its upkeep.
export const orange = '#f5a62d'
export const green = '#3fae8f'
export const blue = '#5b9df5'
export const violet = '#8c87e8'
