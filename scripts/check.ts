// Runs every tool, also after one has failed: all mistakes are named at once.
import { spawnSync } from 'node:child_process'

for (const tool of ['tsx scripts/check-pages.ts', 'eslint .', 'vue-tsc --noEmit', 'prettier --check .']) {
  if (spawnSync(tool, { shell: true, stdio: 'inherit' }).status !== 0) process.exitCode = 1
}
