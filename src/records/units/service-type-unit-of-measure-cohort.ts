import { lazy } from '@core/reactive/lazy';
import { belongsTo, boolean, string } from '@core/store/fields';
import type { RecordOf } from '@core/store/record-types';
import { type ComputedTask, computedTask } from '@core/tasks/computed-task';
import { integerIds } from '@data/records/integer-ids';
import { record } from '@data/records/record';
import { Store } from '@data/store/store';

type BillableUnit = RecordOf<'service-type-unit-of-measure'>;

/** A customer's named group of billable units, with the one unit that triggers them. */
export class ServiceTypeUnitOfMeasureCohort extends record('service-type-unit-of-measure-cohort', {
  name: string,
  isActive: boolean({ default: true }),
  serviceTypeUnitOfMeasureIds: integerIds,
  customer: belongsTo('customer'),
  trigger: belongsTo('service-type-unit-of-measure'),
}) {
  /** The members: those already held, then those that had to be fetched. */
  @lazy get serviceTypeUnitOfMeasures(): ComputedTask<BillableUnit[]> {
    const store = this.use(Store);
    const type = 'service-type-unit-of-measure';

    return computedTask(
      this,
      () => this.serviceTypeUnitOfMeasureIds,
      function* (ids) {
        const held = ids.flatMap((id) => store.peek(type, id) ?? []);
        const missing = ids.filter((id) => !store.peek(type, id));
        if (missing.length === 0) return held;

        const query = { filter: { id: missing.join(',') }, page: { limit: missing.length } };
        return [...held, ...(yield* store.query(type, query))];
      },
    );
  }
}
