import { execFileSync } from 'node:child_process'

/**
 * Installs packages of a Debian system; throws where that can't be done.
 * @param {string[]} names
 */
export function installPackages(names) {
  aptGet('update')
  aptGet('install', '--yes', '--no-install-recommends', ...names)
}

/** @param {string[]} words */
function aptGet(...words) {
  const command = ['apt-get', '--option=DPkg::Lock::Timeout=120', ...words]
  const [program = '', ...rest] = process.getuid?.() === 0 ? command : ['sudo', '--non-interactive', ...command]
  execFileSync(program, rest, { stdio: 'pipe', env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' } })
}
