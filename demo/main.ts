// What `npm start` runs, once the client is built.
import { demoFromSettings } from './demo-from-settings';
import { DEMO_USERS, emailAddressOf } from './demo-users';
import { listen } from './server/listen';

const { API_HOST, PORT } = process.env;
const port = Number(PORT || 4200);
const demo = API_HOST ? undefined : demoFromSettings(process.env);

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
  console.log(`It talks to ${API_HOST}`);
}
