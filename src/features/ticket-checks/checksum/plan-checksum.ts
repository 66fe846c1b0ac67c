import { cached } from '@core/reactive/cached';
import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import { computedTask } from '@core/tasks/computed-task';
import type { Flow } from '@core/tasks/run';
import { ViewState } from '@core/views/view-state';
import { QueryAll } from '@data/loading/query-all';
import { Fetch } from '@data/persistence/fetch';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import type { PlanProps } from '@features/plans/frame/plan';
import { idBatches } from '@features/ticket-checks/review/ticket-loader';
import { latest } from '@lib/dates/compare-dates';
import { addHours } from '@lib/dates/instant';
import { sortBy } from '@lib/lists/sort-by';
import { uniq } from '@lib/lists/uniq';
import { sumBy } from '@lib/numbers/statistics';
import { compact } from '@lib/values/presence';
import type { RawTicketRow } from '@records/tickets/ticket-checksum';
import { RowSelection } from '@ui/selection/row-selection';
import {
  driverNamesOf,
  type Grouping,
  groupByReason,
  groupRows,
  isVoided,
  searchRows,
  ticketIdOf,
} from './raw-tickets';

const TYPE = 'tender-job-schedule-shifts-material-transactions-checksum';
const REASONS = 'material_transactions_material_type_not_in_scope_reasons';
const HOURS_AFTER_LAST_START = 8;

type Checksum = RecordOf<typeof TYPE>;

/** Compares what the material sites recorded for a plan with the tickets of its shifts. */
export class PlanChecksum extends ViewState<PlanProps> {
  @tracked accessor groupBy: Grouping = 'trip_origin_name';
  @tracked accessor searchText = '';
  @tracked accessor showOnlyUnmatched = false;
  /** Whether the tables name the driver of each truck. */
  @tracked accessor isShowingTruckDescription = true;
  @tracked accessor isViaPlansDefaultRange = true;
  /** The time range that the user chose in place of the default one. */
  @tracked accessor transactionAtMin: Date | null = null;
  @tracked accessor transactionAtMax: Date | null = null;

  readonly selection = new RowSelection<RawTicketRow>();

  readonly loading = computedTask(
    this,
    () => [this.props.plan.id, this.props.plan.rawJobNumber, this.range],
    () => this.load(),
  );

  readonly notInScope = computedTask(
    this,
    () => this.props.plan.id,
    () => this.loadReasons(),
  );

  get canExtendRange(): boolean {
    return this.props.plan.areAnyShiftsFlexible ?? false;
  }

  get range() {
    const { plan } = this.props;
    const usual = { min: plan.defaultTransactionAtMin, max: plan.defaultTransactionAtMax };
    if (this.isViaPlansDefaultRange || !this.canExtendRange) return usual;

    const lastStart = latest(plan.jobScheduleShifts.map(({ startAt }) => startAt));
    return {
      min: this.transactionAtMin ?? usual.min,
      max: this.transactionAtMax ?? (lastStart ? addHours(lastStart, HOURS_AFTER_LAST_START) : usual.max),
    };
  }

  get allRows(): readonly RawTicketRow[] {
    return this.loading.current.value?.rawMaterialTransactions ?? [];
  }

  get rawMaterialTransactions(): readonly RawTicketRow[] {
    const rows = this.showOnlyUnmatched ? this.allRows.filter((row) => !this.isAccepted(row)) : this.allRows;

    return searchRows(rows, this.searchText, this.driverNames);
  }

  get groups() {
    return groupRows(this.rawMaterialTransactions, this.groupBy);
  }

  /** The rows without those that a site has voided. */
  get soldRows(): readonly RawTicketRow[] {
    return this.allRows.filter((row) => !isVoided(row));
  }

  /** The rows that the server has matched to this plan. Other plans may use the same job number. */
  get rowsOfPlan(): readonly RawTicketRow[] {
    return this.soldRows.filter((row) => Number(row.jobProductionPlanId) === Number(this.props.plan.id));
  }

  get matchedRows(): readonly RawTicketRow[] {
    return this.soldRows.filter((row) => row.matchedShiftId);
  }

  get unacceptedCount(): number {
    return this.matchedRows.filter((row) => this.ticketOf(row) && !this.isAccepted(row)).length;
  }

  get rowsNotInScope() {
    const ofPlan = this.allRows.filter(
      (row) => this.ticketOf(row)?.jobProductionPlanId === this.props.plan.id,
    );
    return groupByReason(ofPlan, this.notInScope.value ?? []);
  }

  get unit() {
    const [first] = sortBy(this.props.plan.jobProductionPlanDisplayUnitOfMeasures, 'importance');
    return first?.unitOfMeasure;
  }

  ticketOf(row: RawTicketRow) {
    return this.use(Store).peek('material-transaction', ticketIdOf(row));
  }

  driverOf({ material_transaction_description: { tender_job_schedule_shift_id: id } }: RawTicketRow) {
    return this.driverNames.get(Number(id));
  }

  isAccepted(row: RawTicketRow): boolean {
    return this.ticketOf(row)?.status === 'accepted';
  }

  /** Returns the volume of a recorded row in the plan's unit. It is undefined until the server has made a ticket of the row. */
  getVolumeFromRmt(row: RawTicketRow): number | undefined {
    return ticketIdOf(row) ? this.convert(row) : undefined;
  }

  volumeOf(rows: readonly RawTicketRow[]): number {
    return sumBy(rows, (row) => this.convert(row));
  }

  @cached private get driverNames() {
    return driverNamesOf(this.loading.current.value?.tenderJobScheduleShiftsDescriptions ?? []);
  }

  private convert(row: RawTicketRow): number {
    const { plan } = this.props;
    const materialType = this.ticketOf(row)?.materialType;
    const converted = this.unit?.convertQuantityToMetric({ quantity: row.tonnage, materialType, plan });

    return converted ?? (Number(row.tonnage) || 0);
  }

  private *load(): Flow<Checksum | null> {
    const { plan } = this.props;
    if (!plan.rawJobNumber) return null;

    const { min, max } = this.range;
    const checksum = yield* saveValues(
      this.use(Store).create(TYPE),
      {
        rawJobNumber: plan.rawJobNumber,
        jobProductionPlan: plan,
        planId: plan.id,
        materialSiteIds: uniq(
          compact(plan.jobProductionPlanMaterialSites.map(({ materialSiteId }) => materialSiteId)),
        ),
        transactionAtMin: min,
        transactionAtMax: max,
      },
      { include: 'job-production-plan,clashing-job-production-plans' },
    );

    const ids = uniq(compact(checksum.rawMaterialTransactions.map(ticketIdOf)));
    for (const id of idBatches(ids.map((each) => ({ id: each }))))
      yield* this.use(QueryAll).perform('material-transaction', { filter: { id }, include: 'material-type' });

    return checksum;
  }

  private *loadReasons() {
    const reasons = yield* this.use(Fetch).meta(
      'job-production-plan',
      this.props.plan.id,
      `-default,${REASONS}`,
    );
    return (reasons ?? []) as Parameters<typeof groupByReason>[1];
  }
}
