// The entry that `npm start` runs after the build.
import { givenSettings } from '../scripts/vite/given-settings';
import { demoFromSettings } from './demo-from-settings';
import { DEMO_USERS, emailAddressOf } from './demo-users';
import { listen } from './server/listen';

const port = Number(process.env.PORT || 4200);
const { host } = givenSettings(process.env);
const demo = host ? undefined : demoFromSettings(process.env, { hasBusyPast: true });

try {
  const { url } = await listen({ clientFolder: 'dist', demo }, port);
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
  console.log(`It talks to ${host}`);
}
