import type { Router } from '@core/router/router';
import type { RouteNode } from '@core/router/tree/route-node';
import { recordFilters } from '@features/record-controls/pickers/record-filters';
import { isValidIsoDate, validDay } from '@lib/dates/day';
import { BATCH_STATUSES, BATCHABLE_STATUSES, INVOICE_STATUSES } from '@records/invoices/invoice';
import { BRANCH, CUSTOMER, TRUCKER } from '@session/navigation/perspectives';
import { SessionUser } from '@session/user/session-user';
import type { Filter } from '@ui/filters/filter';
import { FilteredScreen } from '@ui/filters/filtered-screen';
import { filters } from '@ui/filters/filters';
import { CompanySearch } from './company-search';
import { partyOf } from './invoicing-party';

/** Returns the id in an invoice number that was typed, or copied as it is printed: "Invoice #20011". */
export function invoiceIdIn(typed: string): string {
  return typed.replace(/^.*#/, '').trim();
}

const COMMON = {
  id: filters.search({ label: 'Invoice number', toServer: invoiceIdIn }),
  invoiceDateMin: filters.dayRange({
    label: 'Invoice Date',
    end: 'invoiceDateMax',
    isLoneStartOneDay: true,
    sentAs: false,
  }),
  invoiceDateMax: filters.day({ sentAs: false }),
};

const FURTHER = {
  status: filters.choice({ options: INVOICE_STATUSES, default: 'all' }),
  dueDate: filters.day({ sentAs: 'due-on' }),
  ticketNumber: filters.text({ sentAs: 'ticket-number' }),
  jobNumber: filters.text({ sentAs: 'having-plans-with-job_number-like' }),
  quickBooksId: filters.text({ label: 'QuickBooks ID', as: 'quickBooksId', sentAs: 'quick-books-id' }),
  businessUnits: recordFilters.businessUnit({ isMultiple: true, sentAs: false, isStanding: true }),
  businessUnitFilterMode: filters.choice({
    label: 'Chosen Units',
    as: 'mode',
    default: 'filter',
    options: [
      { value: 'filter', label: 'Only these' },
      { value: 'reject', label: 'All but these' },
    ],
    sentAs: false,
    isClearable: false,
    isStanding: true,
  }),
};

/** A filter that may be in the address, but has no effect on this list. */
const UNUSED: Filter = { isIgnored: true, sentAs: false };

function filtersAt(routeName: string): Record<string, Filter> {
  const isTruckers = routeName.startsWith(`${TRUCKER}.`);
  const isCustomers = routeName.startsWith(`${CUSTOMER}.`);
  const isBatching = routeName.includes('.create-batch');

  const batchStatus = isBatching
    ? filters.choice({ options: BATCHABLE_STATUSES, sentAs: false, isClearable: false, isStanding: true })
    : filters.choice({ options: BATCH_STATUSES, sentAs: false });

  return {
    ...COMMON,
    batchStatus: isTruckers ? UNUSED : batchStatus,
    ...(routeName.includes('.invoices.truckers') && {
      trucker: { sentAs: 'seller', input: (props) => <CompanySearch {...props} type="trucker-lite" /> },
    }),
    customer: isCustomers
      ? { isIgnored: true }
      : { input: (props) => <CompanySearch {...props} type="customer-lite" /> },
    ...(isBatching && {
      hasTicketReport: filters.yesNo({
        label: 'Ticket Report',
        default: 'all',
        sentAs: 'has-ticket-report',
        isStanding: true,
      }),
    }),
    freshness: isTruckers
      ? filters.choice({
          label: 'Order',
          options: ['newest', 'oldest'],
          default: 'newest',
          sentAs: false,
          isClearable: false,
        })
      : { ...UNUSED, default: 'newest' },
    ...FURTHER,
    materialSupplier:
      isTruckers || isBatching
        ? { ...UNUSED, as: 'materialSupplier' }
        : recordFilters.materialSupplier({ as: 'materialSupplier', sentAs: false, isLocal: true }),
    ...(routeName.startsWith(`${BRANCH}.invoices.truckers`) && {
      isManagementServiceType: {
        default: 'false',
        allValue: 'false',
        sentAs: 'is-management-service-type',
        toServer: (value) => value === 'true' || undefined,
        isIgnored: true,
        isStanding: true,
      },
    }),
  };
}

const BUSINESS_UNIT_KEYS = new Map([
  ['filter', 'business-unit'],
  ['reject', 'not-business-unit'],
]);

/** The filters of all lists of invoices, and of their search screens. The route's name decides which filters there are. */
export class InvoiceSearch extends FilteredScreen {
  constructor(router: Router, node: RouteNode) {
    super(router, node, filtersAt(node.name));
  }

  /** Leaves out the batch status for users who cannot batch invoices. */
  override get searchParams(): string[] {
    const canSearchInvoiceBatches = this.use(SessionUser).canProcessInvoiceBatches;

    return super.searchParams.filter((name) => canSearchInvoiceBatches || name !== 'batchStatus');
  }

  override get filter(): Record<string, unknown> {
    const party = partyOf(this);
    const [firstDay, lastDay] = [this.filterValue('invoiceDateMin'), this.filterValue('invoiceDateMax')];
    const [units, batchStatus] = [this.filterValue('businessUnits'), this.filterValue('batchStatus')];
    const unitKey = BUSINESS_UNIT_KEYS.get(this.filterValue('businessUnitFilterMode'));

    return {
      ...super.filter,
      ...(isValidIsoDate(firstDay) && {
        'invoice-date-min': firstDay,
        'invoice-date-max': validDay(lastDay) ?? firstDay,
      }),
      ...(units && unitKey && { [unitKey]: units }),
      ...(batchStatus &&
        party.type !== 'trucker' && { 'batch-status': `${party.type}s|${party.id}|${batchStatus}` }),
    };
  }

  /** Decides by the route's name whether the screen lists the branch's own invoices or its truckers'. */
  get invoiceType(): 'broker-invoice' | 'trucker-invoice' {
    const isTruckers =
      this.routeName.includes('.invoices.truckers') || this.routeName.startsWith(`${TRUCKER}.`);
    return isTruckers ? 'trucker-invoice' : 'broker-invoice';
  }

  /** Only the invoices of truckers who work for a customer directly. */
  get isDirect(): boolean {
    return this.query['is-management-service-type'] === 'true';
  }

  /** The invoices of the organization in view, narrowed by the filters. */
  get scopedFilter(): Record<string, unknown> {
    const { branch_id: branch, customer_id: customer, trucker_id: trucker } = this.params;

    if (this.invoiceType === 'broker-invoice') return { buyer: customer, seller: branch, ...this.filter };
    if (customer) return { ...this.filter, customer, 'is-management-service-type': true };
    return { buyer: branch, seller: trucker, ...this.filter };
  }
}
