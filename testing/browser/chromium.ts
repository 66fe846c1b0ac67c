import { spawnSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';
import { chromium, type LaunchOptions } from '@playwright/test';

// The headless shell comes first: it builds no window around each page, which takes a third off a journey.
const COMMANDS = ['chromium-headless-shell', 'chromium', 'chromium-browser', 'google-chrome'];

const NO_OTHER_HOSTS = '--host-resolver-rules=MAP * ~NOTFOUND, EXCLUDE localhost, EXCLUDE 127.0.0.1';

/** The browser in `CHROMIUM_PATH`, else one on the PATH, else Playwright's own. */
function findChromium(): string | undefined {
  const folders = (process.env.PATH ?? '').split(delimiter);
  const onPath = COMMANDS.flatMap((command) => folders.map((folder) => join(folder, command)));

  return process.env.CHROMIUM_PATH || [...onPath, chromium.executablePath()].find((path) => existsSync(path));
}

export function installChromiumIfMissing(): void {
  const sudo = process.getuid?.() === 0 ? '' : 'sudo ';
  const install = `${sudo}apt-get install --yes --no-install-recommends`;
  const installers = [
    'npx playwright install --no-shell chromium',
    `${sudo}apt-get update && (${install} chromium-headless-shell || ${install} chromium)`,
  ];

  for (const command of installers) {
    if (!findChromium()) spawnSync(command, { shell: true, stdio: 'inherit', timeout: 600_000 });
  }
  if (!findChromium())
    throw new Error('No browser could be installed. Install Chromium, or set CHROMIUM_PATH.');
}

export function chromiumLaunchOptions(): LaunchOptions {
  return { executablePath: findChromium(), args: ['--disable-gpu', '--disable-quic', NO_OTHER_HOSTS] };
}
