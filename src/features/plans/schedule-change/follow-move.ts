import type { Flow } from '@core/tasks/run';
import type { BaseModel } from '@data/records/base-model';
import type { NamedPlan } from '@features/plans/machine-moves/open-machine-moves';
import { takeMachineMovesAlong } from '@features/plans/machine-moves/take-machine-moves-along';
import { type Day, daysApart } from '@lib/dates/day';
import { SECONDS_PER_DAY } from '@lib/dates/instant';
import type { Placed } from '@records/zones/zone-of';
import { type FormerStart, reopenCheckIns } from './reopen-check-ins';

/**
 * Call after a plan has moved to another day. The server has moved its shifts and crew. This moves its lowboys, and reopens
 * check-ins.
 */
export function* followMove(plan: BaseModel & Placed & NamedPlan, former: FormerStart, day: Day): Flow {
  if (!former.startOn) return;

  yield* takeMachineMovesAlong(plan, SECONDS_PER_DAY * daysApart(former.startOn, day));
  yield* reopenCheckIns(plan, former, day);
}
