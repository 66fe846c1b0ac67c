import { isSameValue } from '@core/reactive/is-same-value';
import type { Owner } from '@core/services/owner';
import { Service } from '@core/services/service';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { saveValues } from '@data/persistence/save-values';
import { toTheEnd } from '@data/persistence/to-the-end';
import { Store } from '@data/store/store';
import { followMove } from '@features/plans/schedule-change/follow-move';
import { type FormerStart, startBeforeMove } from '@features/plans/schedule-change/reopen-check-ins';
import { joinPresent } from '@lib/text/join';
import { countOf } from '@lib/text/pluralize';
import { FlashMessages } from '@platform/flash/flash-messages';
import { followUp } from '@ui/forms/follow-up';
import type { ChangeSet } from './change-kinds';
import { followChangeSet } from './follow-change-set';

/** The values of a change set without `shouldPersist`. Only `applyAsTried` sets that. */
export type ChangeSetValues = Partial<
  Pick<ChangeSet, Extract<keyof ChangeSet, `${'scope' | 'change'}${string}`>>
> & { customerId: ChangeSet['customerId'] };

/** A change set, with the values that the server got for it. */
export interface ChangeSetRun {
  readonly changeSet: ChangeSet;
  readonly values: ChangeSetValues;
}

type Services = Pick<Owner, 'use'>;

export function dryRun(owner: Services, values: ChangeSetValues): Flow<ChangeSetRun> {
  return send(owner, values, false);
}

/**
 * Applies a change set if it still does what the dry run has shown. The server searches for the plans again, and may find
 * others by now. So this makes a new dry run first. If the result has changed, this changes no plan and returns the new dry
 * run.
 */
export function* applyAsTried(
  owner: Services,
  { changeSet: shown, values }: ChangeSetRun,
): Flow<ChangeSetRun> {
  const before = outcomesOf(owner, shown);
  const retried = yield* dryRun(owner, values);
  const plans = yield* followChangeSet(retried.changeSet);

  const news = whatIsNew(before, outcomesOf(owner, retried.changeSet));
  if (!news) {
    const formerStarts = new Map([...plans].map(([id, plan]) => [id, startBeforeMove(plan)]));
    const applied = yield* send(owner, values, true);
    if (values.changeNewDaysOffset) owner.use(MovedPlans).followTask.start(applied.changeSet, formerStarts);
    return applied;
  }

  owner
    .use(FlashMessages)
    .warning(`Nothing was changed. Since the dry run, ${news}. Look at its new result.`);
  return retried;
}

/**
 * Moves the lowboys of the moved plans, and reopens check-ins. The user does not wait for this, because the server may take
 * long to process a change set.
 */
class MovedPlans extends Service {
  readonly followTask = task(
    this,
    { policy: 'enqueue' },
    function* (changeSet: ChangeSet, formerStarts: ReadonlyMap<string, FormerStart>): Flow {
      yield* toTheEnd(this, () => followUp(this, () => this.bringAlong(changeSet, formerStarts)));
    },
  );

  private *bringAlong(changeSet: ChangeSet, formerStarts: ReadonlyMap<string, FormerStart>): Flow {
    for (const [id, plan] of yield* followChangeSet(changeSet)) {
      const former = formerStarts.get(id);
      if (former && plan.startOn) yield* followMove(plan, former, plan.startOn);
    }
  }
}

function* send(owner: Services, values: ChangeSetValues, shouldPersist: boolean): Flow<ChangeSetRun> {
  const changeSet = owner.use(Store).create('job-production-plan-change-set');

  return { changeSet: yield* saveValues(changeSet, { ...values, shouldPersist }), values };
}

/** Returns the result for each plan, by plan id. It includes the plan's day, because not every server describes the changes. */
function outcomesOf(owner: Services, { results }: ChangeSet): Map<string, unknown> {
  return new Map(
    results.map(({ job_production_plan_id: planId, is_valid: isValid, changes = [], errors = [] }) => {
      const id = String(planId);
      const startOn = owner.use(Store).peek('job-production-plan-lite', id)?.startOn;

      return [id, { isValid, startOn, changes: [...changes], errors: [...errors] }];
    }),
  );
}

function whatIsNew(before: Map<string, unknown>, after: Map<string, unknown>): string {
  const count = (ids: Iterable<string>, isCounted: (id: string) => boolean, what: string) => {
    const counted = [...ids].filter(isCounted).length;

    return counted > 0 && `${countOf(counted, 'plan')} ${what}`;
  };

  return joinPresent(
    [
      count(after.keys(), (id) => !before.has(id), 'came to match'),
      count(before.keys(), (id) => !after.has(id), 'no longer matched'),
      count(after.keys(), (id) => before.has(id) && !isSameValue(before.get(id), after.get(id)), 'changed'),
    ],
    ', ',
  );
}
