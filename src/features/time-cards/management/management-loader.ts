import { type ErrorObject, errorObjectsOf } from '@core/errors/server-error';
import { Service } from '@core/services/service';
import type { Flow, Run } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { all, settled } from '@core/tasks/waits';
import { QueryAll } from '@data/loading/query-all';
import { PageRefresh } from '@data/polling/page-refresh';
import type { Query } from '@data/server/query';
import { Store } from '@data/store/store';
import { acceptedShiftsFilter } from '@features/plans/summary/accepted-shifts-filter';
import type { Day } from '@lib/dates/day';
import type { Maybe } from '@lib/values/presence';
import { OF_ANY_STATUS, statusGroup } from '@records/plans/status/plan-statuses';
import { STUOM_INCLUDES } from '@records/units/service-type-unit-of-measure';
import { FinancialRights } from '@session/rights/financial-rights';
import { followUp } from '@ui/forms/follow-up';
import type { ManagedPlan } from './records/managed-plan';

const MANAGED_PLAN = 'job-production-plan.time-card-management.job-production-plan';
const SHIFT = 'job-production-plan.time-card-management.tender-job-schedule-shift';

const PLAN_STATUSES = statusGroup('editing', 'submitted', 'rejected', 'approved', 'cancelled', 'complete');

const META = {
  job_production_plan: 'span_hours,current_user_has_stake',
  tender_job_schedule_shift:
    'total_accepted_tons,shift_implied_time_card_start_at,shift_implied_time_card_end_at',
  time_card: 'current_user_can_audit',
  time_card_approval_audit: 'current_user_can_destroy',
  user: 'driver_experience',
};

const PLAN_QUERY = {
  include: [
    'broker',
    'customer',
    'planner',
    'business-unit',
    'project',
    'job-production-plan-service-type-unit-of-measures.service-type-unit-of-measure',
  ],
  meta: META,
} satisfies Query;

const SHIFT_QUERY = {
  include: [
    'accepted-trucker',
    'seller-operations-contact',
    'trailer',
    'tractor',
    'material-transactions',
    'time-card-pre-approval',
    'trucker-shift-set.tender-job-schedule-shifts.time-cards',
    {
      'job-schedule-shift': ['job.job-production-plan', 'accepted-customer-tender-job-schedule-shift'],
      'time-cards': [
        'time-card-cost-code-allocation',
        'time-card-approval-audit.user',
        'invoices',
        'file-attachments',
        { 'service-type-unit-of-measure-quantities': STUOM_INCLUDES },
      ],
    },
  ],
  meta: META,
} satisfies Query;

/** The fields of a card's lines that customers may see. The trucker's rates are not among them. */
const CUSTOMERS_FIELDS = {
  'service-type-unit-of-measure-quantities':
    'quantity,rate-amount-customer,rate-status-customer,service-type-unit-of-measure',
};

interface LoadedRange {
  plans: ReadonlySet<ManagedPlan>;
  /** Why the plans that run into the range could not be loaded. The plans of an earlier load stand in for them. */
  errors: readonly ErrorObject[];
}

/** Loads the light copies of plans with their working shifts and time cards. */
export class ManagementLoader extends Service {
  private readonly queryAll = this.use(QueryAll);
  private readonly store = this.use(Store);

  /** The plans that start in the range, and then those that run into it. Each page's shifts load beside the next page. */
  *loadRange(filter: object, startOn: Day, endOn: Maybe<Day>): Flow<LoadedRange> {
    const shiftLoads: Run<void>[] = [];
    const onPageLoad = (plans: ManagedPlan[]) => void shiftLoads.push(this.shiftsTask.performUnlinked(plans));
    const filterBy = (key: string) => ({
      status: PLAN_STATUSES.text,
      ...filter,
      ...(endOn && endOn !== startOn
        ? { [`${key}_min`]: startOn, [`${key}_max`]: endOn }
        : { [key]: startOn }),
    });

    try {
      const starting = yield* this.queryAll.perform(MANAGED_PLAN, {
        ...PLAN_QUERY,
        onPageLoad,
        filter: filterBy('start_on'),
        sort: '-start_at',
      });
      const running = yield* settled(
        this.queryAll.perform(MANAGED_PLAN, {
          ...PLAN_QUERY,
          onPageLoad,
          filter: {
            ...filterBy('practically_start_on'),
            not_id: starting.map(({ id }) => id).join(',') || undefined,
          },
        }),
      );
      yield* all(shiftLoads);

      return running.state === 'succeeded'
        ? { plans: new Set([...starting, ...running.value]), errors: [] }
        : {
            plans: new Set([...starting, ...this.heldPlans]),
            errors: running.state === 'failed' ? errorObjectsOf(running.error) : [],
          };
    } finally {
      // The user has chosen another day, or a page of plans could not be loaded.
      for (const load of shiftLoads) load.cancel();
    }
  }

  *loadPlan(id: string): Flow<ManagedPlan | undefined> {
    const filter = { id, ...OF_ANY_STATUS };
    const plans = yield* this.queryAll.perform(MANAGED_PLAN, { ...PLAN_QUERY, filter });
    yield* this.shiftsTask.perform(plans);

    return plans[0];
  }

  /** Reloads these shifts after a change. The page's other views then reload, too. */
  readonly reloadShiftsTask = task(this, function* (ids: readonly string[]): Flow {
    this.use(PageRefresh).trigger();
    yield* followUp(this, () => this.queryAll.byIds(SHIFT, ids, this.shiftQuery));
  });

  get heldPlans(): readonly ManagedPlan[] {
    return this.store.peekAll(MANAGED_PLAN).filter(({ status }) => PLAN_STATUSES.has(status));
  }

  private get shiftQuery(): Query {
    const { canUserViewTruckerFinancials } = this.use(FinancialRights);

    return canUserViewTruckerFinancials ? SHIFT_QUERY : { ...SHIFT_QUERY, fields: CUSTOMERS_FIELDS };
  }

  private readonly shiftsTask = task(this, function* (plans: readonly ManagedPlan[]): Flow {
    if (plans.length === 0) return;

    const held = plans.flatMap((plan) => plan.acceptedBrokerTenderJobScheduleShifts);

    const [, accepted] = yield* all([
      this.queryAll.byIds(
        SHIFT,
        held.map(({ id }) => id),
        { filter: { cancelled: true } },
      ),
      this.queryAll.perform(SHIFT, {
        ...this.shiftQuery,
        filter: acceptedShiftsFilter(plans.map(({ id }) => id).join(',')),
      }),
    ]);
    for (const shift of held) shift.isNoLongerAccepted = !accepted.includes(shift);
  });
}
