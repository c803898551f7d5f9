import { execFileSync, spawnSync } from 'node:child_process'
import { existsSync } from 'node:fs'
import { delimiter, join } from 'node:path'
import { chromium } from '@playwright/test'
import { installPackages } from './installPackages.js'

// The first has no windows of its own to draw, which makes every journey much lighter.
const NAMES = ['chromium-headless-shell', 'chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable']

const HELP = `The browser tests need Chromium, and it could not be installed here.
Install Chromium or Chrome and run the command again. If it is not on the PATH, name its file in CHROMIUM_PATH.`

/** The Chromium of the setting, of the PATH or of Playwright; nothing when there is none that starts. */
export function findBrowser() {
  const named = process.env.CHROMIUM_PATH
  if (named) {
    if (starts(named)) return named
    throw new Error(`CHROMIUM_PATH names ${named}, which does not start`)
  }
  const folders = (process.env.PATH ?? '').split(delimiter)
  const candidates = NAMES.flatMap((name) => folders.map((folder) => join(folder, name)))
  return [...candidates, chromium.executablePath()].find(starts)
}

/** Finds Chromium or installs it: Playwright's build, or Debian's package where that one can't be had. */
export function needBrowser() {
  const browser = findBrowser() ?? install(playwrightBuild) ?? install(debianPackage)
  if (!browser) throw new Error(HELP)
  return browser
}

/** @param {string} path */
function starts(path) {
  // On Windows a browser that is asked for its version opens a window.
  return existsSync(path) && (process.platform === 'win32' || spawnSync(path, ['--version']).status === 0)
}

/** @param {() => void} installer */
function install(installer) {
  try {
    installer()
  } catch {
    return undefined
  }
  return findBrowser()
}

function playwrightBuild() {
  console.log('Chromium is missing: installing the one of Playwright …')
  execFileSync(process.execPath, ['node_modules/@playwright/test/cli.js', 'install', 'chromium'], { stdio: 'pipe' })
}

function debianPackage() {
  console.log('That failed: installing the package of the system …')
  installPackages(['chromium-headless-shell', 'fonts-noto-cjk'])
}
