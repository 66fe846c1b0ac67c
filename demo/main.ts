// The entry that `npm start` runs after the build.
import type { ConfigurationJson } from '@platform/configuration/configuration';
import { givenSettings } from '../scripts/vite/given-settings';
import { demoFromSettings } from './demo-from-settings';
import { DEMO_USERS, emailAddressOf } from './demo-users';
import { listen } from './server/listen';

/** All files of the demo company are on the demo server, so pictures come from no other host than that of the map tiles. */
const DEMO_SETTINGS: ConfigurationJson = {
  maps: {
    tileUrl: 'https://tile.openstreetmap.org/{z}/{x}/{y}.png',
    tileAttribution:
      '© <a href="https://www.openstreetmap.org/copyright" target="_blank" rel="noopener">OpenStreetMap</a> contributors',
  },
  fileHosts: [],
};

const port = Number(process.env.PORT || 4200);
const settings = givenSettings(process.env);
const demo = settings.host ? undefined : demoFromSettings(process.env, { hasBusyPast: true });

try {
  const configuration = demo && { ...DEMO_SETTINGS, ...settings };
  const { url } = await listen({ clientFolder: 'dist', configuration, demo }, port);
  console.log(`\nThe client is at ${url}\n`);
} catch (failure) {
  console.error(`Could not serve on port ${port}; PORT sets another. ${String(failure)}`);
  process.exit(1);
}

if (demo) {
  console.log(`Sign in with the code ${demo.loginCode} as:`);
  for (const [user, { role }] of Object.entries(DEMO_USERS))
    console.log(`  ${emailAddressOf(user).padEnd(24)}${role}`);
} else {
  console.log(`It talks to ${settings.host}`);
}
