import vue from 'eslint-plugin-vue'
import ts from 'typescript-eslint'
import floors from './scripts/floors.js'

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
  { files: ['src/**'], plugins: { house: { rules: { floors } } }, rules: { 'house/floors': 'error' } },
  {
    files: ['src/**'],
    ignores: ['src/components/kit.ts', 'src/components/search/Search.vue'],
    rules: { 'no-restricted-imports': ['error', { name: 'vant', message: 'Take widgets from @/components/kit.' }] },
  },
)
