import { defineConfig } from '@playwright/test'
import { findBrowser } from './script/browser.js'
import { phone } from './script/phone.js'

// Several runs can go on at once, each with a folder of its own.
process.env.JOURNEYS ??= `test-results/${process.pid}`

export default defineConfig({
  testDir: 'e2e',
  outputDir: process.env.JOURNEYS,
  preserveOutput: 'failures-only',
  globalSetup: './e2e/support/buildApp.ts',
  fullyParallel: true,
  forbidOnly: !!process.env.CI,
  // On a busy machine a journey can fail by chance and gets a second try. If that passes, it is still listed as flaky.
  retries: process.env.CI ? 1 : 0,
  reporter: process.env.CI ? 'dot' : 'list',
  timeout: 120_000,
  expect: { timeout: 15_000 },
  use: {
    ...phone,
    contextOptions: { reducedMotion: 'reduce' },
    launchOptions: { executablePath: findBrowser() },
    screenshot: 'only-on-failure',
    // Sharp pixels and a film of every journey would cost as much work as the journey itself.
    deviceScaleFactor: 1,
    trace: { mode: 'retain-on-failure', screenshots: false },
  },
})
