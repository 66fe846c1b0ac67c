import { type ErrorObject, errorObjectsOf } from '@core/errors/server-error';
import { tracked } from '@core/reactive/tracked';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { ViewState } from '@core/views/view-state';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { asShown, recheck, type Seen } from '@data/persistence/recheck';
import { tellIfLeft } from '@data/persistence/tell-if-left';
import { toTheEnd } from '@data/persistence/to-the-end';
import { tryDelete, trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import { holdBack, planOf } from '@features/lineups/dispatching/dispatch-as-shown';
import { placeOnLineup } from '@features/plans/lineups/add-plan-to-lineup';
import { bringShiftsAlong } from '@features/plans/lineups/bring-shifts-along';
import { addHours, inZone } from '@lib/dates/instant';
import { formatJobName } from '@lib/labels/job-labels';
import { groupToMap } from '@lib/lists/group-by';
import { countOf } from '@lib/text/pluralize';
import { compact, type Maybe } from '@lib/values/presence';
import { FlashMessages } from '@platform/flash/flash-messages';
import type { ViewLineup } from '@records/lineup-view/lineup';
import { LINEUP_META, loadShiftsWaitingForDispatch } from '@records/lineup-view/queries';
import { isOfWindow, MOST_HOURS_EAST } from '@records/lineups/lineup-window';
import { statusGroup } from '@records/plans/status/plan-statuses';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { RowSelection } from '@ui/selection/row-selection';
import type { LineupShow, TimeWindow } from '../lineup-show';
import { plansOfWindow } from '../plans-of-window';
import type { CandidatePlan } from '../records/plan-candidates';

/** The plans of a window that need trucks and are on no lineup yet. */
export class PlanCandidates extends ViewState<{ show: LineupShow; window: TimeWindow }> {
  @tracked accessor showAllCandidates = false;
  @tracked accessor jobProductionPlanBeingAddedToLineup: CandidatePlan | undefined;
  @tracked accessor serverErrors: readonly ErrorObject[] = [];

  readonly selection = new RowSelection<CandidatePlan>();

  readonly fetchCandidatesTask = modelTask(this, () => this.loadCandidates());

  override setUp(): void {
    this.watch(
      () => [this.props.window.startAtMin.getTime(), this.props.window.startAtMax.getTime()],
      () => this.fetchCandidatesTask.start(),
    );
  }

  get isShowingDeletableCandidates(): boolean {
    return this.props.show.settings.isOn(null, 'isShowingDeletableCandidates');
  }

  get candidates(): CandidatePlan[] {
    return (this.fetchCandidatesTask.value ?? []).filter(
      ({ requiresTrucking, lineupJobProductionPlan: entry }) =>
        requiresTrucking && (!entry || (this.isShowingDeletableCandidates && entry.isDeletable)),
    );
  }

  get cancelledCandidates(): CandidatePlan[] {
    return this.candidates.filter((plan) => plan.status === 'cancelled');
  }

  get filteredCandidates(): CandidatePlan[] {
    return this.candidates.filter((plan) => this.showAllCandidates || plan.status !== 'cancelled');
  }

  /** Only the plans that the user sees, so that no hidden plan is added. */
  get addableCandidates(): CandidatePlan[] {
    return this.filteredCandidates.filter((plan) => !plan.lineupJobProductionPlan);
  }

  get selectedCandidates(): Seen<CandidatePlan>[] {
    return this.selection.among(this.addableCandidates);
  }

  get areAllSelected(): boolean {
    return this.selectedCandidates.length === this.addableCandidates.length;
  }

  readonly selectAllCandidates = (): void => {
    this.selection.replace(this.areAllSelected ? [] : this.addableCandidates);
  };

  readonly addSelectedCandidatesToLineupTask = task(this, { policy: 'drop' }, function* (): Flow {
    const plans = this.selectedCandidates;
    this.serverErrors = [];

    // The work goes on when the user turns to another day or page, so that no plan is left behind.
    yield* toTheEnd(this, () => this.addAll(plans));
    // Plans that the user has ticked since then stay ticked.
    this.selection.untick(plans);
  });

  /** Goes on if the user leaves the page, also with the plans that are queued. */
  readonly removeJobProductionPlanTask = task(
    { app: this.app },
    { policy: 'enqueue' },
    (plan: CandidatePlan) => this.takeOff(plan),
  );

  private *takeOff(plan: CandidatePlan): Flow {
    const entry = plan.lineupJobProductionPlan;
    if (!entry) return;

    // The page may still be loading its shifts, or already show another day.
    const waiting = yield* loadShiftsWaitingForDispatch(this, compact([entry.lineupId]));
    const ready = waiting.filter((shift) => shift.isWaitingForDispatch && planOf(shift)?.id === plan.id);
    if (!(yield* tryDelete(entry))) return;

    // Otherwise these shifts would still be dispatched, although the lineup no longer shows them.
    if (ready.length > 0) {
      const shifts = `${countOf(ready.length, 'shift')} of ${formatJobName(plan)}`;
      if (yield* holdBack(ready))
        this.use(FlashMessages).info(
          `${shifts} will not go out with the next dispatch. Once the plan is back on a lineup, set them ready again.`,
          { timeout: 10_000 },
        );
      else
        this.use(FlashMessages).warning(
          `${shifts} could not be held back, and may still go out with the next dispatch.`,
          { sticky: true },
        );
    }
    this.props.show.refresh();
  }

  private *loadCandidates(): Flow<CandidatePlan[]> {
    const { show, window } = this.props;
    const { filter, has } = plansOfWindow(window, this.use(NavHierarchy).branchTimeZoneId);

    const plans = yield* this.use(QueryAll).perform('plan-candidates-only.job-production-plan', {
      filter: {
        status: statusGroup('editing', 'submitted', 'rejected', 'approved', 'cancelled').text,
        'is-template': false,
        ...filter,
        customer: show.customerId,
        broker: show.props.branchId,
      },
      include: [
        'planner',
        'customer',
        'job-site',
        'job-production-plan-material-types',
        'job-production-plan-material-types.material-site',
        'job-production-plan-material-types.material-type',
        'lineup-job-production-plans',
      ],
      sort: 'start-on,start-time,id',
      meta: { job_production_plan: 'non_cancelled_job_schedule_shift_count,contacts,-default' },
    });

    return plans.filter(has);
  }

  /** Adds one plan after another. Otherwise two plans of a customer without a lineup would create two lineups. */
  private *addAll(shown: readonly Seen<CandidatePlan>[]): Flow {
    const placed: { planId: string; lineupId: string }[] = [];
    const plans = yield* recheck(
      this,
      asShown(shown, (plan) => plan.customerId),
      {
        noun: 'plan',
        load: () => this.loadCandidates(),
        whenMissing: 'moved or deleted',
        whyNot: ({ customerId, lineupJobProductionPlan }, before) =>
          lineupJobProductionPlan ? 'on a lineup' : customerId !== before && "another customer's",
      },
    );

    for (const plan of plans) {
      this.jobProductionPlanBeingAddedToLineup = plan;
      try {
        const { customerId } = plan;
        const lineup = this.heldLineupOf(customerId) ?? (yield* this.findOrCreateLineup(customerId));
        if (!lineup) continue;

        yield* placeOnLineup(this, lineup.id, plan.id);
        placed.push({ planId: plan.id, lineupId: lineup.id });
      } catch (failure) {
        this.serverErrors = [...this.serverErrors, ...errorObjectsOf(failure)];
      }
    }
    this.jobProductionPlanBeingAddedToLineup = undefined;
    for (const [lineupId, together] of groupToMap(placed, (each) => each.lineupId))
      bringShiftsAlong(
        this,
        lineupId,
        together.map(({ planId }) => planId),
      );

    if (placed.length > 0)
      this.use(FlashMessages).success(`${countOf(placed.length, 'plan')} added to lineup`);
    this.props.show.refresh();
    tellIfLeft(this, 'Add to Lineup', this.serverErrors);
  }

  /** If a customer has two lineups in this window, this prefers the one on the page. */
  private heldLineupOf(customerId: Maybe<string>): ViewLineup | undefined {
    const lineups = [...this.props.show.lineups, ...this.use(Store).peekAll('lineup-view-only.lineup')];

    return lineups.find(
      (lineup) => !lineup.isNew && lineup.customerId === customerId && isOfWindow(lineup, this.props.window),
    );
  }

  private *findOrCreateLineup(customerId: Maybe<string>): Flow<ViewLineup | undefined> {
    const { startAtMin, startAtMax } = this.props.window;
    const zone = this.use(NavHierarchy).branchTimeZoneId;

    yield* this.use(QueryAll).perform('lineup-view-only.lineup', {
      filter: {
        customer: customerId,
        'start-at-min-min': inZone(addHours(startAtMin, -MOST_HOURS_EAST), zone).toISO(),
        'start-at-min-max': inZone(startAtMax, zone).toISO(),
      },
      meta: LINEUP_META,
    });
    const found = this.heldLineupOf(customerId);
    if (found) return found;

    const lineup = this.use(Store).create('lineup-view-only.lineup');
    const isSaved = yield* trySave(lineup, { startAtMin, startAtMax, customerId }, { include: 'customer' });
    return isSaved ? lineup : undefined;
  }
}
