import { isOutage } from '@core/errors/server-error';
import type { Flow, Work } from '@core/tasks/run';
import { orIfFailed } from '@data/loading/or-if-refused';
import type { BaseModel } from '@data/records/base-model';
import type { Day } from '@lib/dates/day';
import type { Maybe } from '@lib/values/presence';

/**
 * Saves a plan's new day. If no response comes, the server may have moved the plan all the same. So this reads the plan again, and
 * succeeds if the plan is on its new day. Otherwise, its trucks or its machine moves would be left on the former day.
 */
export function* saveNewDay(
  plan: BaseModel & { readonly startOn: Maybe<Day> },
  day: Day,
  save: () => Work<unknown>,
): Flow {
  try {
    yield* save();
  } catch (failure) {
    if (!isOutage(failure)) throw failure;

    yield* orIfFailed(plan.reload(), undefined);
    if (plan.startOn !== day) throw failure;
  }
}
