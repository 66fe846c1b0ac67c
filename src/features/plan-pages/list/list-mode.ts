import { tracked } from '@core/reactive/tracked';
import type { SummaryPlan } from '@features/plans/summary/records/summary-plan';
import { observable } from 'mobx';

type Mode = 'bulk-change' | 'quality-control';

/** What the rows are being used for, beyond reading them. */
export class ListMode {
  @tracked private accessor current: Mode | null = null;

  /** An observable set, so that ticking a plan draws only that row again. */
  readonly selectedJobProductionPlans = observable.set<SummaryPlan>([], { deep: false });

  get isBulkChanging(): boolean {
    return this.current === 'bulk-change';
  }

  get isManagingQualityControlRequirements(): boolean {
    return this.current === 'quality-control';
  }

  enter(mode: Mode | null): void {
    this.current = mode;
    this.selectedJobProductionPlans.clear();
  }

  select(plan: SummaryPlan, isSelected: boolean): void {
    if (isSelected) this.selectedJobProductionPlans.add(plan);
    else this.selectedJobProductionPlans.delete(plan);
  }
}
