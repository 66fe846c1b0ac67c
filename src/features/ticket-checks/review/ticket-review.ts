import { tracked } from '@core/reactive/tracked';
import { computedTask } from '@core/tasks/computed-task';
import type { Flow } from '@core/tasks/run';
import { ViewState } from '@core/views/view-state';
import { startPoll } from '@data/polling/poll';
import { Store } from '@data/store/store';
import { endOfDay, startOfDay } from '@lib/dates/day';
import { type Zone } from '@lib/dates/zone';
import { sortBy } from '@lib/lists/sort-by';
import { presence } from '@lib/values/presence';
import type { UserSourcedTicket } from '@records/user-sourced-tickets/user-sourced-ticket';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { isForCustomer, shiftOf, TICKET_TYPE } from './listed-ticket';
import type { RecordChoiceKey } from './table/choices';
import { correctedRecordsOf } from './table/corrections';
import { effectiveDays, groupOf, isOpenGroup, SOURCE_GROUPS, STATUS_GROUPS } from './ticket-groups';
import { TicketLoader } from './ticket-loader';
import { TimezoneFetcher } from './timezone-fetcher';

const POLLING_FREQUENCY = 300_000;

/** The filters in the page's address. */
export type ReviewFilters = Record<
  | RecordChoiceKey
  | 'status'
  | 'showTransactionStatuses'
  | 'showTransactionSources'
  | 'startOn'
  | 'endOn'
  | 'loadOnInit',
  string
>;

export type SearchFields = Record<'ticketNumber' | 'invoiceId' | 'projectNumber' | 'businessUnit', string>;

interface Props {
  branchId: string;
  /** Whose tickets are listed. For the branch itself, these are the tickets of its suppliers' sites. */
  organization: { type: 'customer' | 'trucker' | 'broker'; id: string };
  filters: ReviewFilters;
}

/** The list of an organization's tickets. It shows the results of a search, or the tickets in the store that pass the filters. */
export class TicketReview extends ViewState<Props> {
  @tracked accessor loadAllTransactions = Boolean(this.props.filters.loadOnInit);
  @tracked accessor search: SearchFields = {
    ticketNumber: '',
    invoiceId: '',
    projectNumber: '',
    businessUnit: '',
  };
  @tracked private accessor timeZoneId: Zone | null = null;
  @tracked private accessor searchResults: readonly UserSourcedTicket[] = [];

  readonly loading = computedTask(
    this,
    () => JSON.stringify([this.scope, this.days, this.search, this.waitsForConsent]),
    () => this.load(),
  );

  override setUp(): void {
    startPoll(this, { every: POLLING_FREQUENCY }, () => this.load());
  }

  /** Whether the user must first ask for the tickets. All statuses together can be very many tickets. */
  get waitsForConsent(): boolean {
    return this.props.filters.showTransactionStatuses === 'all' && !this.loadAllTransactions;
  }

  get materialTransactions(): readonly UserSourcedTicket[] {
    return this.isSearching ? this.searchResults : this.filteredMaterialTransactions;
  }

  get filteredMaterialTransactions(): readonly UserSourcedTicket[] {
    if (this.waitsForConsent || !this.timeZoneId) return [];

    const { status, source } = this.groups;
    const [from, until] = this.boundsIn(this.timeZoneId);
    const tickets = this.use(Store)
      .peekAll(TICKET_TYPE)
      .filter(({ transactionAt: at }) => at && at >= from && at <= until)
      // If a colleague accepts a ticket that the user is correcting, it stays until the correction is saved or dropped.
      .filter((ticket) => status.includes(ticket) || correctedRecordsOf(ticket).length > 0)
      .filter((ticket) => source.includes(ticket) && this.isOfOrganization(ticket));

    return sortBy(tickets, 'transactionAt');
  }

  get isSearching(): boolean {
    return Object.values(this.search).some((text) => text.trim());
  }

  /** The filter for open tickets that are older than the first day of the list. */
  get olderWaiting() {
    const { showTransactionStatuses } = this.props.filters;
    if (this.isSearching || !this.timeZoneId || !isOpenGroup(showTransactionStatuses)) return null;

    return { filter: this.scope, firstDay: this.days.startOn, zone: this.timeZoneId };
  }

  /**
   * The filter for rejected tickets, which a trucker's office sees above its submitted ones. It must correct them, or it is not
   * paid for them.
   */
  get sentBack() {
    const { organization, filters } = this.props;
    const isFirstLook = filters.showTransactionStatuses === 'submitted' && !this.isSearching;
    if (organization.type !== 'trucker' || !isFirstLook || !this.timeZoneId) return null;

    return { filter: { ...this.scope, status: 'rejected' }, zone: this.timeZoneId };
  }

  /** Starts a search. The former results disappear at once, because they would look like results of the new search. */
  find(search: SearchFields): void {
    this.searchResults = [];
    this.search = search;
    this.loading.retry();
  }

  /**
   * Returns all tickets that pass the filters, also during a search. Waits until they are loaded. Whoever exports the tickets of
   * every status has asked for them, so this does not wait for consent. Otherwise, the file would be empty.
   */
  *ticketsToExport(): Flow<readonly UserSourcedTicket[]> {
    if (this.waitsForConsent) this.loadAllTransactions = true;
    yield* this.loading.wait();
    // The list may be hours old, because its poll pauses while the user is away.
    yield* this.loadFiltered();

    return this.filteredMaterialTransactions;
  }

  private get groups() {
    const { showTransactionStatuses, showTransactionSources } = this.props.filters;
    return {
      status: groupOf(STATUS_GROUPS, showTransactionStatuses),
      source: groupOf(SOURCE_GROUPS, showTransactionSources),
    };
  }

  private get days() {
    return effectiveDays(this.props.filters, this.use(NavHierarchy).today);
  }

  private get scope() {
    const { branchId, organization, filters } = this.props;
    const idOf = (type: 'customer' | 'trucker') =>
      organization.type === type ? organization.id : presence(filters[type]);

    return {
      broker: branchId,
      trucker: idOf('trucker'),
      'job-or-sales-customer': idOf('customer'),
      'material-site': presence(filters.materialSite),
      'job-site': presence(filters.jobSite),
      status: this.groups.status.filterValue,
      'source-type': this.groups.source.filterValue,
      'job-production-plan-id': presence(filters.plan),
    };
  }

  private isOfOrganization(ticket: UserSourcedTicket): boolean {
    const { broker, trucker, 'job-or-sales-customer': customer } = this.scope;
    if (trucker && shiftOf(ticket)?.acceptedTruckerId !== trucker) return false;
    if (customer) return isForCustomer(ticket, customer);

    return !!trucker || ticket.materialSite?.materialSupplier?.brokerId === broker;
  }

  private boundsIn(zone: Zone): [Date, Date] {
    return [startOfDay(this.days.startOn, zone), endOfDay(this.days.endOn, zone)];
  }

  private *load(): Flow {
    if (!this.isSearching) {
      this.searchResults = [];
      return yield* this.loadFiltered();
    }

    const { search } = this;
    const found = yield* this.use(TicketLoader).query({
      ...(yield* this.serverFilter()),
      'ticket-number': presence(search.ticketNumber.trim()),
      invoice: presence(search.invoiceId.trim()),
      businessUnit: presence(search.businessUnit),
      shiftJobNumber: presence(search.projectNumber.trim()),
    });
    // The user may have started another search before this response arrived.
    if (search === this.search) this.searchResults = found;
  }

  private *loadFiltered(): Flow {
    if (this.waitsForConsent) return;

    const filter = yield* this.serverFilter();
    yield* this.use(TicketLoader).fetchChanges(filter, this.filteredMaterialTransactions);
  }

  private *serverFilter(): Flow<Record<string, unknown>> {
    const { branchId, organization } = this.props;
    const { getTimeZoneForTask } = this.use(TimezoneFetcher);
    this.timeZoneId ??=
      (yield* getTimeZoneForTask.perform(organization.type, organization.id)) ??
      (yield* getTimeZoneForTask.perform('broker', branchId)) ??
      this.use(NavHierarchy).timeZoneId;

    const [from, until] = this.boundsIn(this.timeZoneId);
    return { ...this.scope, 'transaction-at-min': from, 'transaction-at-max': until };
  }
}
