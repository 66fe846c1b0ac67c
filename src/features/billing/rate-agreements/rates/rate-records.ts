import { errorObjectsOf, ServerError } from '@core/errors/server-error';
import type { WritableValues } from '@core/reactive/assign';
import type { Flow } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import { rereadOthers } from '@data/loading/reread-others';
import type { BaseModel } from '@data/records/base-model';
import { Store } from '@data/store/store';
import { compact } from '@lib/values/presence';
import { RATE_INCLUDES, type Rate } from '@records/rates/rate';
import type { RateAgreement } from '@records/rates/rate-agreement';
import type { ShiftSetTimeCardConstraint } from '@records/rates/shift-set-time-card-constraint';
import { when } from 'mobx';

/** Loads an agreement's rates. With a `status`, only those that have it. */
export function* loadRatesOf(agreement: RateAgreement, status?: string): Flow<Rate[]> {
  const queryAll = agreement.use(QueryAll);
  const returned = yield* queryAll.perform('rate', {
    filter: { rate_agreement: agreement.id, status },
    include: [...RATE_INCLUDES, 'rated'],
    only: (rate) => isOf(agreement, rate),
  });

  const shown = heldRatesOf(agreement).filter((rate) => !status || rate.status === status);
  yield* rereadOthers({ shown, returned }, (ids) => queryAll.byIds('rate', ids));

  return returned;
}

/** Returns the agreement's saved rates that the store has. */
export function heldRatesOf(agreement: RateAgreement): Rate[] {
  const rates = agreement.use(Store).peekAll('rate');
  return rates.filter((rate) => !rate.isNew && isOf(agreement, rate));
}

const isOf = ({ id }: RateAgreement, { ratedId, ratedModelName }: Rate) =>
  ratedId === id && ratedModelName === 'rate-agreement';

/** Creates an unsaved rate, whose scope covers every shift between the agreement's parties. */
export function* newRateOf(agreement: RateAgreement, values?: WritableValues<Rate>): Flow<Rate> {
  const shiftScope = yield* agreement.newShiftScopeTask.perform();

  return agreement.use(Store).create('rate', { rated: agreement, shiftScope, ...values });
}

/**
 * Saves the scope, the rate, then the adjustments that were added or edited. After a refusal it can run again, and creates nothing
 * twice.
 */
export function* saveRate(rate: Rate): Flow {
  const edited = rate
    .peek('adjustments')
    .filter((each) => each.isNew || each.hasDirtyAttributesOrRelationships);

  yield* saveWithScope(rate);
  for (const adjustment of edited) yield* adjustment.save();
}

/**
 * Saves the scope of a rate or a constraint, and then the record itself. If the server refuses the record, the user reads that its
 * new criteria apply already. Otherwise, they would leave the form and believe that nothing had changed.
 */
export function* saveWithScope(scoped: Rate | ShiftSetTimeCardConstraint): Flow {
  const { isNew, shiftScope } = scoped;
  // A new scope applies only once the record refers to it.
  const isRescoped = !isNew && !shiftScope?.isNew && shiftScope?.hasDirtyAttributesOrRelationships;
  if (shiftScope) yield* shiftScope.save();

  try {
    yield* scoped.save();
  } catch (failure) {
    if (!isRescoped) throw failure;
    throw new ServerError([
      ...errorObjectsOf(failure),
      { detail: 'The new criteria are saved, and apply already.' },
    ]);
  }
}

/** Returns the records that are saved together: a rate, its scope and its adjustments. */
export function partsOf(rate: Rate): BaseModel[] {
  return compact([...rate.peek('adjustments'), rate.shiftScope, rate]);
}

/** Drops all unsaved edits of a rate, its scope and its adjustments. New ones are removed. */
export function discardRateEdits(rate: Rate): void {
  partsOf(rate).forEach(discardEdits);
}

/** Drops unsaved edits. If a save is running, this waits for it, and drops only what it leaves unsaved. */
export function discardEdits(record: BaseModel): void {
  when(
    () => !record.isSaving,
    () => record.rollback(),
  );
}
