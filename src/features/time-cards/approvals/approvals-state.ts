import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { task } from '@core/tasks/task';
import { all, failuresOf } from '@core/tasks/waits';
import { ViewState } from '@core/views/view-state';
import { QueryAll } from '@data/loading/query-all';
import { loadAllPages } from '@data/paging/load-all-pages';
import type { PagedModelTask } from '@data/paging/paged-model-task';
import { BulkRun } from '@data/persistence/bulk-run';
import { asShown, recheck, type Seen, type Shown } from '@data/persistence/recheck';
import { saveAction } from '@data/persistence/save-action';
import { saveValues } from '@data/persistence/save-values';
import { toTheEnd } from '@data/persistence/to-the-end';
import { trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import { dayOf } from '@lib/dates/day';
import { groupToMap } from '@lib/lists/group-by';
import { splitCommaList } from '@lib/lists/membership';
import { sortBy } from '@lib/lists/sort-by';
import { uniq } from '@lib/lists/uniq';
import { countOf } from '@lib/text/pluralize';
import { compact, type Maybe } from '@lib/values/presence';
import { FlashMessages } from '@platform/flash/flash-messages';
import { zoneOf } from '@records/zones/zone-of';
import { followUp } from '@ui/forms/follow-up';
import type { RowSelection } from '@ui/selection/row-selection';
import { billedOf, billsOtherwise } from '../card-actions/billed-as-shown';
import { statusActionOn } from '../card-actions/change-time-card-status';
import { expectPayable, expectQuantities } from '../card-actions/expect-payable';
import { CARD_QUERY } from './card-query';
import { CloseOuts } from './dashboard/close-out-lists';
import { invoiceChunks } from './invoice-chunks';
import type { ApprovalCard } from './records/approval-card';
import { matchesStatuses } from './status-selection';

interface Props {
  branchId: string;
  screen: Record<'status' | 'timeCardSearchQuery', string>;
  list: PagedModelTask<'time-card.approvals.time-card'>;
  selection: RowSelection<ApprovalCard>;
}

/** What the user has seen of a card. Several people approve and bill, so each change is checked against this. */
function stateOf(card: Seen<ApprovalCard>) {
  return { status: card.status, billed: billedOf(card) };
}

type CardState = ReturnType<typeof stateOf>;

export function cardsAsShown(cards: readonly Seen<ApprovalCard>[]): Shown<CardState> {
  return asShown(cards, stateOf);
}

/** The time cards that the user may approve. The user ticks some, and then approves, rejects or bills them. */
export class ApprovalsState extends ViewState<Props> {
  @tracked accessor selectedStuom: string | null = null;
  @tracked accessor excludeZeroTimeCards = false;
  @tracked accessor explicitIsInvoiceableWhenApproved = false;
  /** How many cards the present change of status has tried. A month's cards take minutes. */
  @tracked accessor triedCount = 0;
  @tracked accessor invoiceGenerations: readonly RecordOf<'invoice-generation'>[] = [];

  readonly selection = this.props.selection;
  readonly list = this.props.list;

  private readonly changes = new BulkRun<ApprovalCard>(this);
  private readonly store = this.use(Store);

  override setUp(): void {
    // The search only finds loaded cards, so this loads all pages.
    this.watch(
      () => Boolean(this.searchText) && this.list.hasMore && !this.list.isRunning,
      (needsMore) => needsMore && this.list.loadMore(),
    );
  }

  get timeCards(): ApprovalCard[] {
    return sortBy(
      this.list.value?.filter((card) => matchesStatuses(card, this.statuses)),
      'startAt',
    );
  }

  get quantityLabels(): string[] {
    return uniq(
      compact(
        this.timeCards.flatMap((card) => card.serviceTypeUnitOfMeasureQuantities.map(({ label }) => label)),
      ),
    ).toSorted();
  }

  get filteredTimeCards(): ApprovalCard[] {
    const { selectedStuom, excludeZeroTimeCards, searchText } = this;

    return this.timeCards.filter(({ searchString, serviceTypeUnitOfMeasureQuantities: lines }) => {
      if (!searchString.includes(searchText)) return false;
      if (selectedStuom)
        return lines.some(
          (line) => line.label === selectedStuom && (!excludeZeroTimeCards || line.isApplied),
        );

      return !excludeZeroTimeCards || lines.every(({ isApplied }) => isApplied);
    });
  }

  /** The ticked cards. Leaves out those that a filter hides. */
  get selectedTimeCards(): Seen<ApprovalCard>[] {
    return this.selection.among(this.filteredTimeCards);
  }

  /** Why some cards could not be changed. */
  get refusals() {
    return this.changes.refusals;
  }

  /** Changes the cards one after the other. A refused card stays ticked, and the list shows why. */
  readonly changeStatusTask = task(
    this,
    { policy: 'drop' },
    function* (newStatus: string, shown: Shown<CardState>, comment: Maybe<string>): Flow {
      this.triedCount = 0;
      const open = yield* this.recheck(
        shown,
        (card, { billed }) =>
          (newStatus === 'unapproved' && !card.canUnapprove && 'invoiced') ||
          (newStatus === 'approved' && billsOtherwise(card, billed) && 'changed'),
      );
      const changed = yield* this.changes.change(
        open,
        (card) => {
          this.triedCount += 1;
          return this.changeStatus(card, { newStatus, comment });
        },
        { isOneByOne: true },
      );
      if (changed.length > 0)
        this.use(FlashMessages).success(`${countOf(changed.length, 'time card')} ${newStatus}.`);
      this.tellOfRefused(open.length - changed.length, newStatus);

      this.selection.untick(changed);
      this.use(CloseOuts).expire();
      yield* followUp(this, () => this.reloadTimeCardTask.perform(changed.map(({ id }) => id)));
    },
  );

  private *changeStatus(card: ApprovalCard, change: { newStatus: string; comment: Maybe<string> }): Flow {
    expectPayable(card, change.newStatus);
    if (change.newStatus === 'submitted' && card.serviceTypeUnitOfMeasureQuantities.length === 0)
      yield* expectQuantities(yield* this.store.find('time-card', card.id));

    yield* saveAction(statusActionOn(card, change), () => card.reload(CARD_QUERY));
  }

  readonly reloadTimeCardTask = task(this, {}, function* (ids: readonly (string | number)[]): Flow {
    if (ids.length === 0) return;
    yield* this.use(QueryAll).byIds('time-card.approvals.time-card', ids.map(String), CARD_QUERY);
    // Loads the list again. Cards that no longer belong to it would make the next page skip others.
    this.list.reload();
  });

  /** Loads all pages, then ticks all cards. If a page fails, this ticks none, so that nobody takes a part for all. */
  readonly selectAllTask = task(this, { policy: 'drop' }, function* (): Flow {
    if (yield* loadAllPages(this.list)) this.selection.tick(this.filteredTimeCards);
  });

  readonly generateInvoicesTask = task(
    this,
    { policy: 'drop' },
    function* (chosen: readonly Seen<ApprovalCard>[]): Flow {
      const shown = cardsAsShown(chosen);
      yield* toTheEnd(this, () => this.generateInvoices(shown));
    },
  );

  private *generateInvoices(shown: Shown<CardState>): Flow {
    const branch = yield* this.store.find('broker', this.props.branchId);
    let cards = yield* this.recheck(shown, (card) => !card.isToBeBilled && 'invoiced');

    if (this.explicitIsInvoiceableWhenApproved) {
      const values = { explicitIsInvoiceableWhenApproved: true };
      const marked = yield* this.changes.change(cards, (card) => saveValues(card, values));
      this.tellOfRefused(cards.length - marked.length, 'invoiced');
      cards = marked;
    }

    // The server may refuse a whole generation for one card without a rate.
    const groups = [
      ...groupToMap(cards, ({ truckerId, missingRate }) => [truckerId, missingRate].join(' ')).values(),
    ];
    const [failure] = yield* failuresOf(
      groups.map((group) => spawn(this, () => this.generateFor(branch, group[0]?.truckerId ?? '', group))),
    );

    if (failure) throw failure;
  }

  private tellOfRefused(count: number, outcome: string): void {
    if (count > 0)
      this.use(FlashMessages).warning(`${countOf(count, 'time card')} not ${outcome}. The list says why.`);
  }

  /** Reads the cards again. Leaves out those that have another status now, or for which `whyNot` returns a reason. */
  private recheck(
    shown: Shown<CardState>,
    whyNot: (card: ApprovalCard, before: CardState) => string | false,
  ): Flow<ApprovalCard[]> {
    return recheck(this, shown, {
      noun: 'time card',
      load: (ids) => this.use(QueryAll).byIds('time-card.approvals.time-card', ids, CARD_QUERY),
      whyNot: (card, before) => (card.status !== before.status && card.status) || whyNot(card, before),
    });
  }

  private *generateFor(
    organization: RecordOf<'broker'>,
    truckerId: string,
    cards: readonly ApprovalCard[],
  ): Flow {
    const trucker = yield* this.store.find('trucker', truckerId);
    const keyed = cards.map((card) => ({
      id: card.id,
      jobNumber: card.jobScheduleShift?.jobProductionPlanJobNumber,
      startOn: card.startAt && dayOf(card.startAt, zoneOf(card.jobScheduleShift ?? card)),
    }));

    yield* all(
      invoiceChunks(keyed, trucker, organization).map((timeCardIds) => {
        const generation = this.store.create('invoice-generation', { organization, timeCardIds });

        return trySave(
          generation,
          {},
          {
            onSuccess: () => {
              this.invoiceGenerations = [...this.invoiceGenerations, generation];
              this.selection.untick(cards.filter(({ id }) => timeCardIds.includes(id)));
            },
          },
        );
      }),
    );
  }

  private get statuses(): string[] {
    return splitCommaList(this.props.screen.status);
  }

  private get searchText(): string {
    return this.props.screen.timeCardSearchQuery.trim().toLowerCase();
  }
}
