// The code of every page that is built; each comes when its page is first opened.

// Pages begin with a small letter; a capital marks a widget that lies beside them.
const files = import.meta.glob<{ default: object }>(['./pages/**/*.vue', '!./pages/**/[A-Z]*.vue'])

export const loadPage = (path: string) =>
  (files[`./${path}.vue`] ?? (() => import('./components/waiting/UnbuiltPage.vue')))()
