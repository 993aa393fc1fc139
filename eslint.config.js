import vue from 'eslint-plugin-vue'
import ts from 'typescript-eslint'

// A file imports from its own floor or those before it.
const floors = [['platform'], ['framework'], ['common', 'store', 'utils'], ['composables'], ['components'], ['pages']]
const without = (files, names, message) => ({
  files,
  rules: {
    'no-restricted-imports': [
      'error',
      { patterns: [{ group: names.flatMap(name => [`@/${name}`, `@/${name}/**`]), message }] },
    ],
  },
})

export default ts.config(
  { ignores: ['dist', 'android', 'ios'] },
  ...ts.configs.recommended,
  ...vue.configs['flat/essential'],
  { files: ['**/*.vue'], languageOptions: { parserOptions: { parser: ts.parser } } },
  {
    rules: {
      // Pages and widgets carry the names by which the page table and their users know them.
      'vue/multi-word-component-names': 'off',
      // What all share stands in style.css.
      'vue/enforce-style-attribute': ['error', { allow: ['scoped'] }],
      // Types are checked by vue-tsc.
      'no-undef': 'off',
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_' }],
    },
  },
  ...floors.map((names, nth) =>
    without(
      names.map(name => `src/${name}/**`),
      // Pages reach what lies beside them by "./"; what two features need moves to the components.
      floors.slice(Math.min(nth + 1, floors.length - 1)).flat(),
      'This lies on a floor above, or belongs to another feature: see "Floors" in CONTRIBUTING.md.',
    ),
  ),
  without(['src/pages/login/login.vue'], ['components', 'pages'], 'The first download holds nothing but this page.'),
)
