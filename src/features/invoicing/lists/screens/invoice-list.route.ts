import { Route } from '@core/router/route';
import type { Transition } from '@core/router/transition';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { orIfFailed } from '@data/loading/or-if-refused';
import { loadAllPages } from '@data/paging/load-all-pages';
import { pagedModelTask } from '@data/paging/paged-model-task';
import type { Query } from '@data/server/query';
import { Store } from '@data/store/store';
import { LocalSettings } from '@platform/storage/local-settings';
import { CUSTOMER } from '@session/navigation/perspectives';
import { invoiceIdIn, InvoiceSearch } from '../invoice-search';
import { partyOf } from '../invoicing-party';

const NEWEST_FIRST = '-invoice-date,-updated-at';
const SUPPLIERS = 'time-cards.job.material-sites.material-supplier';
const PREFERRED_LIST = ['invoicesSettings', 'defaultSelectedInvoiceListingType'] as const;

export class InvoiceListRoute extends Route {
  override screen = this.screenState(InvoiceSearch);

  override modelTask = pagedModelTask(this, this.screen.invoiceType, function* (): Flow<Query> {
    yield* this.openDirectInvoice();

    return { ...this.listQuery, filter: this.screen.scopedFilter };
  });

  /** Loads all invoices, because the search for a supplier looks only at loaded ones. */
  readonly fetchAllInvoicesTask = task(this, { policy: 'drop' }, function* (): Flow {
    yield* loadAllPages(this.modelTask);
  });

  get filteredInvoices(): readonly RecordOf<'invoice'>[] {
    const supplierId = this.screen.filterValue('materialSupplier');

    return this.modelTask.records.filter(
      (invoice) => !supplierId || invoice.materialSuppliers.some(({ id }) => id === supplierId),
    );
  }

  /** The list with which a customer's invoices open, on this device. */
  get preferredList(): string | undefined {
    return this.use(LocalSettings).getSetting<string[]>(...PREFERRED_LIST)?.[0];
  }

  get listName(): 'ovan' | 'trucker' {
    return this.screen.invoiceType === 'broker-invoice' ? 'ovan' : 'trucker';
  }

  readonly preferThisList = (): void => {
    this.use(LocalSettings).setSetting(...PREFERRED_LIST, [this.listName]);
  };

  override beforeModel({ from, to }: Transition): void {
    if (!to.params.customer_id || !from || from.node.name.includes('invoices')) return;

    if (this.listName === 'ovan' && this.preferredList === 'trucker')
      this.transitionTo(`${CUSTOMER}.invoices.truckers`, { params: to.params });
    else if (this.listName === 'trucker' && this.preferredList === 'ovan')
      this.transitionTo(`${CUSTOMER}.invoices`, { params: to.params });
  }

  private get listQuery(): Query {
    const { type } = partyOf(this);
    const page = { limit: 20 };

    if (type === 'trucker') {
      const isOldestFirst = this.screen.filterValue('freshness') === 'oldest';
      return {
        include: 'seller',
        sort: isOldestFirst ? 'invoice-date,-updated-at' : '-created-at',
        page: { limit: 5 },
      };
    }

    const isOwn = this.listName === 'ovan';
    if (type === 'customer')
      return { include: `${isOwn ? 'seller,buyer' : 'seller'},${SUPPLIERS}`, sort: NEWEST_FIRST, page };

    return isOwn
      ? { include: `buyer,seller,${SUPPLIERS}`, sort: NEWEST_FIRST, page }
      : { include: `seller,buyer,${SUPPLIERS}`, sort: '-created-at', page };
  }

  /** Opens the invoice of a trucker that bills the customer directly, if the customer has typed its number. */
  private *openDirectInvoice(): Flow {
    const id = invoiceIdIn(this.screen.filterValue('id'));
    const customerId = this.params.customer_id;
    if (!id || !customerId || this.listName !== 'ovan') return;

    // Finds only an invoice of a trucker that bills the customer directly. Others would show what the branch pays.
    const filter = { id, 'is-management-service-type': true };
    const [invoice] = yield* orIfFailed(this.use(Store).query('trucker-invoice', { filter }), []);
    if (!invoice?.customerIds.some((each) => Number(each) === Number(customerId))) return;

    // Clears the number. Otherwise the browser's Back button would lead to the list, and from there here again.
    this.screen.resetQuery('id');
    this.transitionTo(`${CUSTOMER}.invoices.truckers.show`, { params: { invoice_id: invoice.id } });
  }
}
