import type { Owner } from '@core/services/owner';
import type { Flow } from '@core/tasks/run';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { bringShiftsAlong } from './bring-shifts-along';

/** Loads the lineup and all its plans with the response. */
export const PLACED_PLAN_QUERY = { include: 'lineup,lineup.lineup-job-production-plans' };

/** Puts a plan on a lineup, together with its shifts. Fails if the server refuses. */
export function* addPlanToLineup(
  owner: Pick<Owner, 'use'>,
  lineupId: string,
  jobProductionPlanId: string,
): Flow {
  yield* placeOnLineup(owner, lineupId, jobProductionPlanId);
  bringShiftsAlong(owner, lineupId, [jobProductionPlanId]);
}

/** Puts a plan on a lineup without its shifts. After several plans, call `bringShiftsAlong` once for all of them. */
export function* placeOnLineup(
  owner: Pick<Owner, 'use'>,
  lineupId: string,
  jobProductionPlanId: string,
): Flow {
  yield* saveValues(
    owner.use(Store).create('lineup-job-production-plan'),
    { lineupId, jobProductionPlanId },
    PLACED_PLAN_QUERY,
  );
}
