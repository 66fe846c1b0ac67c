import type { Owner } from '@core/services/owner';
import type { Flow } from '@core/tasks/run';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { bringShiftsAlong } from './bring-shifts-along';

/** The response brings the lineup with all its plans. */
export const PLACED_PLAN_QUERY = { include: 'lineup,lineup.lineup-job-production-plans' };

/** Fails when the server refuses, for a caller that shows the reasons itself. */
export function* addPlanToLineup(
  owner: Pick<Owner, 'use'>,
  lineupId: string,
  jobProductionPlanId: string,
): Flow {
  yield* placeOnLineup(owner, lineupId, jobProductionPlanId);
  bringShiftsAlong(owner, lineupId, [jobProductionPlanId]);
}

/** For one of several plans, whose shifts `bringShiftsAlong` then moves together. */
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
