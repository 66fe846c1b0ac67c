import { cached } from '@core/reactive/cached';
import type { Flow } from '@core/tasks/run';
import { ViewState } from '@core/views/view-state';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { Store } from '@data/store/store';
import { CREW_PLAN, type CrewPlan } from '@features/crews/crew-plans/crew-plan-filters';
import { PLAN_INCLUDES } from '@features/crews/crew-plans/plan-includes';
import { sortBy } from '@lib/lists/sort-by';
import { ErrorReports } from '@platform/error-reports/error-reports';
import { FlashMessages } from '@platform/flash/flash-messages';
import { IdleDetector } from '@platform/idle/idle-detector';
import { statuses } from '@records/plans/status/plan-statuses';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { SessionUser } from '@session/user/session-user';
import type { CrewCalendarScreen } from '../calendar-screen';
import { isShown } from './shown-plans';

const ATTEMPTS = 3;

/**
 * Each plan loads in a request of its own. The client sends at most eight at once, so this leaves two for the rest of the page.
 */
const PLANS_AT_ONCE = 6;

const DISPLAYABLE = statuses.filter((status) => status !== 'abandoned');

type Filter = Readonly<Record<string, unknown>>;

export interface SchedulerProps {
  screen: CrewCalendarScreen;
  customerId: string;
}

/** The plans of the crew calendar. They come from the store, so they show every change at once. */
export class CrewScheduler extends ViewState<SchedulerProps> {
  /** Refreshes the visible plans first, because one of them may have been abandoned. Then it loads those that are missing. */
  readonly fetchJobProductionPlansTask = modelTask(this, function* (): Flow<readonly CrewPlan[]> {
    const { branchId } = this.use(NavHierarchy);
    const { days, businessUnit } = this.props.screen;
    if (!branchId) return [];

    if (this.plans.length > 0) {
      yield* this.queryPlans({ id: idsOf(this.plans), status: [...DISPLAYABLE, 'abandoned'].join(',') });
    }

    yield* this.queryPlans({
      'start-on-min': days.startOn,
      'start-on-max': days.endOn,
      broker: branchId,
      'has-crew-requirements': true,
      status: DISPLAYABLE.join(','),
      'is-template': false,
      'not-id': idsOf(this.plans),
      ...(businessUnit && { 'business-unit': businessUnit }),
    });

    return this.plans;
  });

  override setUp(): void {
    const { screen, customerId } = this.props;

    this.watch(
      () => ({
        ...screen.days,
        customerId,
        unit: screen.businessUnit,
        branch: this.use(NavHierarchy).branchId,
        // The calendar has no poll, and is open all day.
        returnCount: this.use(IdleDetector).returnCount,
      }),
      () => this.fetchJobProductionPlansTask.start(),
    );
  }

  /** Sorted by day, then by start time. */
  @cached get plans(): CrewPlan[] {
    const { screen, customerId } = this.props;
    const { projectManagerId, plannerId, businessUnit, colorHex, selectedWindow, crewType } = screen;
    const choices = { projectManagerId, plannerId, businessUnit, colorHex, selectedWindow, crewType };
    const by = { ...choices, ...screen.days, customerId };

    const plans = this.use(Store)
      .peekAll(CREW_PLAN)
      .filter((plan) => plan.status !== 'abandoned' && isShown(plan, by));

    return sortBy(plans, 'startOn', 'startTime', 'label');
  }

  /**
   * Loads one plan in each request, because each has a whole crew. After a failure, only the missing plans are requested again.
   */
  private *queryPlans(asked: Filter): Flow {
    let filter = asked;

    for (let attempt = 1; ; attempt++) {
      try {
        yield* this.use(QueryAll).perform(CREW_PLAN, {
          filter,
          meta: { job_production_plan: '-default' },
          include: PLAN_INCLUDES.join(','),
          page: { limit: 1 },
          maxConcurrency: PLANS_AT_ONCE,
        });
        return;
      } catch (failure) {
        if (attempt === ATTEMPTS) {
          this.reportFailure(failure);
          throw failure;
        }

        // Leaves out the plans that have arrived. A refresh must not, because it asks for exactly these plans by id.
        if (!('id' in asked)) filter = { ...asked, 'not-id': idsOf(this.plans) };
      }
    }
  }

  private reportFailure(failure: unknown): void {
    const { startOn, endOn } = this.props.screen.days;
    const userId = this.use(SessionUser).userId;

    this.use(ErrorReports).error(
      `Error loading scheduler for user: ${userId ?? ''} with date range:  ${startOn}-${endOn}`,
      failure,
    );
    this.use(FlashMessages).warning('There was an error fetching data. Please retry.');
  }
}

function idsOf(plans: readonly CrewPlan[]): string {
  return plans.map(({ id }) => id).join(',');
}
