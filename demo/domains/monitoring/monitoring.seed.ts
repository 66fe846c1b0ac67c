import { seed } from '@demo/engine/seed';
import { livePlanOf } from '../truck-movements/live-plan';
import { livePlanSeed } from '../truck-movements/live-plan.seed';

/** What the server has observed of the live plan's trucks. */
export const monitoringSeed = seed('monitoring', [livePlanSeed], ({ db }) => {
  livePlanOf(db).set({
    'observed-possible-cycle-minutes': 52,
    'material-site-waiting-minutes-mean': 9,
    'job-site-waiting-minutes-mean': 12,
  });
});
