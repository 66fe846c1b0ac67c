import { lazy } from '@core/reactive/lazy';
import { belongsTo, boolean, string } from '@core/store/fields';
import type { RecordOf } from '@core/store/record-types';
import { type ComputedTask, computedTask } from '@core/tasks/computed-task';
import type { Flow } from '@core/tasks/run';
import { FindAndLoadMissing } from '@data/caches/find-and-load-missing';
import { integerIds } from '@data/records/integer-ids';
import { record } from '@data/records/record';
import { Store } from '@data/store/store';
import { sortBy } from '@lib/lists/sort-by';

type BillableUnit = RecordOf<'service-type-unit-of-measure'>;

/** A customer's group of billable units. The unit in `trigger` brings in the others. */
export class ServiceTypeUnitOfMeasureCohort extends record('service-type-unit-of-measure-cohort', {
  name: string,
  isActive: boolean({ default: true }),
  serviceTypeUnitOfMeasureIds: integerIds,
  customer: belongsTo('customer'),
  trigger: belongsTo('service-type-unit-of-measure'),
}) {
  /** Whether the group has a billable unit as its member. The trigger counts only if it is also a member. */
  doesTriggerServiceType({ id }: BillableUnit): boolean {
    return this.serviceTypeUnitOfMeasureIds.includes(id);
  }

  /** The billable units of the group. If some must be fetched first, they come last. */
  @lazy get serviceTypeUnitOfMeasures(): ComputedTask<BillableUnit[]> {
    return computedTask(
      this as ServiceTypeUnitOfMeasureCohort,
      () => this.serviceTypeUnitOfMeasureIds,
      function* (ids): Flow<BillableUnit[]> {
        const order = sortBy(ids, (id) => !this.use(Store).peek('service-type-unit-of-measure', id));
        const units = yield* this.use(FindAndLoadMissing).all('service-type-unit-of-measure', ids);

        return sortBy(units, ({ id }) => order.indexOf(id));
      },
    );
  }
}
