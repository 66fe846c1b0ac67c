import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { ViewState } from '@core/views/view-state';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { formatPercentage } from '@lib/numbers/format-number';
import {
  type CostShare,
  isPossible,
  sharesAddUp,
  totalOfShares,
  withCustomer,
  withEnteredShare,
} from '@records/equipment-movements/cost-shares';
import { Changes } from '@ui/forms/changes';

type Allocation = RecordOf<'equipment-movement-trip-customer-cost-allocation'>;

interface Props {
  tripId: string;
  allocation: Allocation | null;
}

/** The split of one trip's cost, until it is saved. */
export class TripCustomerCostAllocationForm extends ViewState<Props> {
  @tracked accessor details: readonly CostShare[] = this.props.allocation?.shares ?? [];
  @tracked accessor isExplicit = !!this.props.allocation?.isExplicit;

  readonly isNew = false;
  readonly validations: Validations = validations(this, () => ({
    details: validates.inline(() => {
      if (!this.details.every(isPossible)) return 'Each share must lie between 0% and 100%.';

      return (
        sharesAddUp(this.details) || `The shares make ${formatPercentage(this.percentageTotal)}, not 100%.`
      );
    }),
  }));

  private saved = this.props.allocation;
  private readonly changes = new Changes(() => {
    const details = this.details.map(({ customer_id, percentage }) => ({
      customer_id: String(customer_id),
      percentage: String(percentage),
    }));
    return { allocation: { details }, isExplicit: this.isExplicit };
  });

  get percentageTotal(): number {
    return totalOfShares(this.details);
  }

  updateDetailPercentage(customerId: string, entered: string): void {
    const details = withEnteredShare(this.details, customerId, entered);
    if (details === this.details) return;

    this.details = details;
    this.isExplicit = true;
  }

  addToDetails(customerId: string): void {
    if (this.details.some((share) => share.customer_id === customerId)) return;

    this.details = withCustomer(this.details, customerId);
    this.isExplicit = true;
  }

  removeDetail(customerId: string): void {
    this.details = this.details.filter((share) => share.customer_id !== customerId);
    this.isExplicit = true;
  }

  *save(): Flow<Allocation> {
    const { tripId } = this.props;
    const allocation =
      this.saved ?? this.use(Store).create('equipment-movement-trip-customer-cost-allocation', { tripId });

    this.saved = yield* saveValues(allocation, this.changes.to(allocation), { include: 'trip' });
    return this.saved;
  }
}
