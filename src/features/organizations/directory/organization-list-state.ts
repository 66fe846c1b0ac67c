import type { ErrorObject } from '@core/errors/server-error';
import type { RecordOf } from '@core/store/record-types';
import { computedTask } from '@core/tasks/computed-task';
import type { PagedLoadable } from '@core/tasks/loadable';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { ViewState } from '@core/views/view-state';
import { QueryAll } from '@data/loading/query-all';
import { InfiniteScroll } from '@data/paging/infinite-scroll';
import { loadAllPages } from '@data/paging/load-all-pages';
import type { Maybe } from '@lib/values/presence';
import type { EmptyStateProps } from '@ui/states/empty-state';

const PAGE_LIMIT = 15;

const KINDS = {
  customer: {
    label: 'Customers',
    type: 'customer-options-service.customer',
    include: 'broker,broker-customer-vendor,default-financial-contact',
    sort: 'company-name',
  },
  trucker: {
    label: 'Truckers',
    type: 'trucker-options-service.trucker',
    include: 'broker,broker-trucker-vendor,default-financial-contact',
    sort: 'company-name',
  },
  broker: { label: 'Branches', type: 'broker', include: [], sort: 'company-name' },
  developer: { label: 'Developers', type: 'developer', include: [], sort: 'name' },
  'material-supplier': { label: 'Material suppliers', type: 'material-supplier', include: [], sort: 'name' },
} as const;

export type ListedKind = keyof typeof KINDS;
export type Listed<Kind extends ListedKind = ListedKind> = RecordOf<(typeof KINDS)[Kind]['type']>;

/** A customer or a trucker. The lists show more of them than of other organizations. */
export type TradingPartner = Listed<'customer' | 'trucker'>;

export interface OrganizationListProps<Kind extends ListedKind> {
  /** Must not change while the list is open. */
  modelName: Kind;
  filter: Readonly<Record<string, unknown>>;
  /** Returns true for an organization that the list shows. Applied to what the server has returned. */
  filterFn?: (organization: Listed<Kind>) => boolean;
  selectedBusinessUnitId?: Maybe<string>;
  /** If true, each customer shows its business units. */
  isShowingBusinessUnits?: boolean;
  /** While this is true, the list waits with its load. */
  isLoading?: boolean;
  empty: EmptyStateProps;
}

export class OrganizationListState<Kind extends ListedKind>
  extends ViewState<OrganizationListProps<Kind>>
  implements PagedLoadable<Listed<Kind>>
{
  private readonly pages = new InfiniteScroll<(typeof KINDS)[Kind]['type']>(
    this,
    KINDS[this.props.modelName].type,
  );

  readonly customerBusinessUnits = computedTask(
    this,
    () => (this.needsBusinessUnits ? (this.pages.value ?? []).map(({ id }) => id) : []),
    function* (customer) {
      if (customer.length === 0) return [];

      return yield* this.use(QueryAll).perform('business-unit-customer', {
        filter: { customer },
        include: 'business-unit,customer',
      });
    },
  );

  /** Loads all pages. If one fails, the pager shows the error. */
  readonly loadAllTask = task(this, { policy: 'drop' }, function* (): Flow {
    yield* loadAllPages(this.pages);
  });

  override setUp(): void {
    this.watch(
      () => (this.props.isLoading ? null : JSON.stringify(this.props.filter)),
      (key) => key && this.loadFirstPage(),
    );
  }

  get label(): string {
    return KINDS[this.props.modelName].label;
  }

  get value(): Listed<Kind>[] | undefined {
    const { filterFn, selectedBusinessUnitId: unitId } = this.props;

    return this.pages.value
      ?.filter((organization) => filterFn?.(organization) ?? true)
      .filter(
        (organization) => !unitId || this.businessUnitsOf(organization).some(({ id }) => id === unitId),
      );
  }

  get isLoading(): boolean {
    const awaitsUnits = Boolean(this.props.selectedBusinessUnitId) && this.customerBusinessUnits.isComputing;
    return (!this.pages.value && this.errors.length === 0) || awaitsUnits;
  }

  /** If the business units cannot be loaded, that concerns only a list of one unit. Any other list still loads more customers. */
  get errors(): readonly ErrorObject[] {
    const { errors } = this.customerBusinessUnits;
    return [...this.pages.errors, ...(this.props.selectedBusinessUnitId ? errors : [])];
  }

  get hasMore(): boolean {
    return this.pages.hasMore;
  }

  get isLoadingMore(): boolean {
    return this.pages.isLoadingMore;
  }

  readonly loadMore = this.pages.loadMore;

  readonly retry = (): void => {
    if (this.pages.errors.length > 0) this.pages.retry();
    else this.customerBusinessUnits.retry();
  };

  businessUnitsOf({ id }: { id: string }): RecordOf<'business-unit'>[] {
    return (this.customerBusinessUnits.value ?? []).flatMap((link) =>
      link.customerId === id && link.businessUnit ? [link.businessUnit] : [],
    );
  }

  private get needsBusinessUnits(): boolean {
    const { modelName, isShowingBusinessUnits, selectedBusinessUnitId } = this.props;
    return modelName === 'customer' && (isShowingBusinessUnits === true || Boolean(selectedBusinessUnitId));
  }

  private loadFirstPage(): void {
    const { modelName, filter } = this.props;
    const { include, sort } = KINDS[modelName];

    this.pages.start({ filter, include, sort, page: { limit: PAGE_LIMIT } });
  }
}
