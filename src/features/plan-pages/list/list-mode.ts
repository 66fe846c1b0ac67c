import { tracked } from '@core/reactive/tracked';
import type { SummaryPlan } from '@features/plans/summary/records/summary-plan';
import { RowSelection } from '@ui/selection/row-selection';

type Mode = 'bulk-change' | 'quality-control';

/** Whether the user is changing several plans at once, or managing their quality control. */
export class ListMode {
  @tracked private accessor current: Mode | null = null;

  readonly selection = new RowSelection<SummaryPlan>();

  get isBulkChanging(): boolean {
    return this.current === 'bulk-change';
  }

  get isManagingQualityControlRequirements(): boolean {
    return this.current === 'quality-control';
  }

  enter(mode: Mode | null): void {
    this.current = mode;
    this.selection.clear();
  }
}
