import { Route } from '@core/router/route';
import { pagedModelTask } from '@data/paging/paged-model-task';
import { invoiceIdIn } from '@features/invoicing/lists/invoice-search';
import { partyOf } from '@features/invoicing/lists/invoicing-party';
import { addDays, isValidIsoDate } from '@lib/dates/day';
import { INVOICES_BATCH_STATUSES } from '@records/invoice-batches/organization-invoices-batch';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { filters } from '@ui/filters/filters';

export class BatchListScreen extends filteredScreen({
  invoiceId: filters.search({ label: 'Invoice number', sentAs: 'invoices', toServer: invoiceIdIn }),
  status: filters.choice({
    options: INVOICES_BATCH_STATUSES,
    default: 'all',
    sentAs: 'processed',
    toServer: (status) => status === 'processed',
  }),
  startDate: filters.day({ label: 'Earliest creation date', sentAs: false }),
  endDate: filters.day({ label: 'Oldest creation date', sentAs: false }),
}) {
  /** A range is widened by a day at each end. An end alone restricts nothing. */
  get createdFilter(): Record<string, string> {
    if (!isValidIsoDate(this.startDate)) return {};
    if (!isValidIsoDate(this.endDate)) return { 'created-at': this.startDate };

    return { 'created-at-min': addDays(this.startDate, -1), 'created-at-max': addDays(this.endDate, 1) };
  }
}

export class BatchListRoute extends Route {
  override screen = this.screenState(BatchListScreen);

  override modelTask = pagedModelTask(this, 'organization-invoices-batch', () => ({
    filter: { organization: partyOf(this).reference, ...this.screen.filter, ...this.screen.createdFilter },
    sort: '-updated-at',
    page: { limit: 20 },
  }));
}
