// The entry that `npm run dev` loads.
import { demoFromSettings } from './demo-from-settings';
import { requestListener } from './server/request-listener';

export const listener = requestListener({ demo: demoFromSettings(process.env) });
