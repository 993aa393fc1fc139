import { playwright } from '@vitest/browser-playwright'
import { defineConfig, mergeConfig } from 'vitest/config'
import { findChromium } from './scripts/chromium.ts'
import app from './vite.config.ts'

export default mergeConfig(
  app,
  defineConfig({
    test: {
      include: ['tests/**/*.test.ts'],
      globalSetup: 'tests/support/servers.ts',
      setupFiles: 'tests/support/setup.ts',
      // As long as expect.element waits: a busy machine is slow, not wrong.
      expect: { poll: { timeout: 15_000 } },
      testTimeout: 60_000,
      // Real browsers and servers now and then lose a race; a fault fails twice.
      retry: process.env.CI ? 1 : 0,
      browser: {
        enabled: true,
        headless: true,
        screenshotFailures: false,
        viewport: { width: 375, height: 812 },
        provider: playwright({ launchOptions: { executablePath: findChromium() } }),
        instances: [{ browser: 'chromium' }],
      },
    },
  }),
)
