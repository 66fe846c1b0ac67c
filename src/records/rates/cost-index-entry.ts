import { belongsTo, boolean, day, meta, string } from '@core/store/fields';
import { record } from '@data/records/record';
import type { Day } from '@lib/dates/day';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';

/** The value of a cost index for some days. The first and the last day count. */
export class CostIndexEntry extends record('cost-index-entry', {
  startOn: day,
  endOn: day,
  value: string,
  wasUsedInAdjustmentCalculation: boolean({ readOnly: true }),
  costIndex: belongsTo('cost-index', { sync: true }),
  meta: meta<{ current_user_can_destroy: boolean }>(),
}) {
  get isActive(): boolean {
    return this.holdsOn(this.#today);
  }

  holdsOn(day: Day): boolean {
    return Boolean(this.startOn && this.endOn && this.startOn <= day && day <= this.endOn);
  }

  get isUpcoming(): boolean {
    return Boolean(this.startOn && this.startOn > this.#today);
  }

  get currentUserCanDestroy() {
    return this.meta.current_user_can_destroy;
  }

  get canDelete(): boolean | undefined {
    return this.isNew
      ? undefined
      : Boolean(this.currentUserCanDestroy) && !this.wasUsedInAdjustmentCalculation;
  }

  get #today(): string {
    return this.use(NavHierarchy).today;
  }
}
