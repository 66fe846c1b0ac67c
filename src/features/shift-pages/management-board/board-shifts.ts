import { cached } from '@core/reactive/cached';
import { tracked } from '@core/reactive/tracked';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { BoardPart } from '@core/views/board-part';
import { orIfFailed } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';
import { Fetch } from '@data/persistence/fetch';
import type { Changes } from '@data/polling/incremental-load';
import { LiveList } from '@data/polling/live-list';
import { sortByDate } from '@lib/dates/compare-dates';
import { groupToMap } from '@lib/lists/group-by';
import { toggled } from '@lib/lists/membership';
import { uniq } from '@lib/lists/uniq';
import { containsText } from '@lib/text/search';
import { compact } from '@lib/values/presence';
import { ErrorReports } from '@platform/error-reports/error-reports';
import { LocalSettings } from '@platform/storage/local-settings';
import { TicketCounts } from '../boards/ticket-counts';
import type { Board } from './board';
import { CANDIDATE, type Candidate, INCLUDES } from './records/shift-candidates';

export interface ShiftGroup {
  jobId: string;
  shifts: Candidate[];
}

/** The day's shifts: loading, filtering and grouping them. */
export class BoardShifts extends BoardPart<Board> {
  @tracked accessor selectedJobName: string | null = null;
  /** The jobs that the user has folded or unfolded, against the setting `expandAllByDefault`. */
  @tracked private accessor toggledJobIds: readonly string[] = [];

  readonly tickets = new TicketCounts(this, { shiftsPerRequest: 50 });

  readonly load: LiveList<Candidate> = new LiveList(this, {
    subject: () => this.board.day,
    fetch: (changes) => this.fetch(changes),
    fetchIds: () => this.use(Fetch).idsForFilter('tender-job-schedule-shift', this.board.dayFilter),
    afterLoad: (shifts) => {
      this.fetchCalculationsTask.start(shifts);
      this.fetchHoldsTask.start(shifts);
      this.board.fleet.refreshDay();
    },
  });

  /** A shift that was moved to another day is still in the response to its reload, so this leaves it out. */
  @cached get all(): Candidate[] {
    const ofDay = (this.load.value ?? []).filter(({ startOn }) => startOn === this.board.day);
    return sortByDate(ofDay, 'startAt');
  }

  @cached get filtered(): Candidate[] {
    const { startSite, materialType, trailerClassification, isHidingAssigned } = this.board.props.screen;
    const { selectedJobName } = this;

    return this.all.filter(
      (shift) =>
        (!startSite || shift.jobScheduleShift?.startSiteId === startSite) &&
        (!selectedJobName || containsText(shift.jobProductionPlan?.jobName, selectedJobName)) &&
        (!materialType || shift.job?.materialTypes.some(({ id }) => id === materialType)) &&
        (!trailerClassification || shift.lineupTrailerClassificationId === trailerClassification) &&
        !(isHidingAssigned && shift.hasDriver && shift.hasTrailer),
    );
  }

  /** The shifts of each job, the earliest job first. */
  @cached get groups(): ShiftGroup[] {
    const byJob = groupToMap(this.filtered, ({ job }) => job?.id ?? '');
    return [...byJob].map(([jobId, shifts]) => ({ jobId, shifts }));
  }

  get totalCustomerCount(): number {
    return uniq(compact(this.filtered.map(({ job }) => job?.customer?.id))).length;
  }

  isOpen(jobId: string): boolean {
    const isOpenByDefault = this.use(LocalSettings).getSetting<boolean>(null, 'expandAllByDefault') ?? true;
    return isOpenByDefault !== this.toggledJobIds.includes(jobId);
  }

  toggleGroup(jobId: string): void {
    this.toggledJobIds = toggled(this.toggledJobIds, jobId);
  }

  expandAll(isOpen: boolean): void {
    this.use(LocalSettings).setSetting(null, 'expandAllByDefault', isOpen);
    this.toggledJobIds = [];
  }

  private *fetch(changes: Changes): Flow<readonly Candidate[]> {
    const filter = { ...this.board.dayFilter, ...changes };
    return yield* this.use(QueryAll).perform(CANDIDATE, { filter, include: INCLUDES });
  }

  /**
   * Loads which plans are on hold. The server does not count that as a change of their shifts, so the normal poll would miss
   * it.
   */
  private readonly fetchHoldsTask = task(
    this,
    { policy: 'restartable' },
    function* (shifts: readonly Candidate[]): Flow {
      const open = shifts.filter(({ hasDriver }) => !hasDriver);
      const ids = uniq(compact(open.map(({ jobProductionPlan }) => jobProductionPlan?.id)));
      const plans = this.use(QueryAll).byIds('shift-management.shift-candidates.job-production-plan', ids, {
        meta: { job_production_plan: '-default' },
      });
      yield* orIfFailed(plans, undefined);
    },
  );

  private readonly fetchCalculationsTask = task(
    this,
    { policy: 'restartable' },
    function* (shifts: readonly Candidate[]): Flow {
      try {
        yield* this.tickets.refresh(shifts.map(({ id }) => id));
      } catch (failure) {
        this.use(ErrorReports).error('Error fetching material transactions in shifts management', failure);
      }
    },
  );
}
