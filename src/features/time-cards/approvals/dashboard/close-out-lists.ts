import { tracked } from '@core/reactive/tracked';
import type { App } from '@core/services/app';
import { Owner } from '@core/services/owner';
import { Service } from '@core/services/service';
import type { RecordName, RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { all } from '@core/tasks/waits';
import { QueryAll } from '@data/loading/query-all';
import { Holdings } from '@data/store/holdings';
import { addDays, addToDay, type Day, firstDayOf, lastDayOf, startOfDay } from '@lib/dates/day';
import type { DayRange } from '@lib/dates/day-ranges';
import { readersZone } from '@lib/dates/zone';
import type { Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { SessionUser } from '@session/user/session-user';

const FRESH_FOR_MS = 2 * 60_000;
const PARTIES = 'trucker,customer,broker';

/** Saving one of these changes the lists, so they load again. */
const CHANGED_BY: readonly RecordName[] = [
  'time-card',
  'time-card-submission',
  'time-card-unsubmission',
  'time-card-approval',
  'time-card-unapproval',
  'time-card-rejection',
  'time-card-time-change',
  'time-card-approval-audit',
  'time-card-payroll-certification',
];

type Card = RecordOf<'time-card.status.time-card'>;
type Shift = RecordOf<'time-card.status.tender-job-schedule-shift'>;

/** Without an organization, the lists have the work of all organizations that the user may see. */
export interface CloseOutScope {
  organizationModelName?: 'broker' | 'customer' | 'trucker';
  organizationId?: string;
  selectedCustomer?: string;
  /** Shows the work of all days until the user chooses some. */
  loadWithoutDatesInitially?: boolean;
}

type OpenWork = { shifts: readonly Shift[] } & Record<
  'submission' | 'approval' | 'audit' | 'payroll',
  readonly Card[]
>;

export function dateRangeOptions(today: string) {
  const lastMonth = addToDay(today, { months: -1 });

  return [
    { label: 'Last 7 Days', startOn: addDays(today, -7), endOn: addDays(today, 1) },
    { label: 'Last 14 Days', startOn: addDays(today, -14), endOn: addDays(today, 1) },
    { label: 'Last Month', startOn: firstDayOf('month', lastMonth), endOn: lastDayOf('month', lastMonth) },
    { label: 'Last 3 Months', startOn: firstDayOf('month', addToDay(today, { months: -2 })), endOn: today },
  ];
}

/**
 * The shifts and time cards that an organization must still close on the chosen days. The lists are kept when the dashboard closes,
 * so it opens again without a load.
 */
export class CloseOutLists extends Owner {
  @tracked accessor chosenDays: DayRange | undefined;
  @tracked accessor lastRefreshedAt: Date | undefined;
  /** When this grows, an open dashboard loads again. */
  @tracked accessor cardChangeCount = 0;
  @tracked private accessor loaded: OpenWork | undefined;

  private readonly clock = this.use(Clock);
  private readonly holdings = this.use(Holdings);
  /** When the last load began, in the store's order of requests. */
  private loadedAtMoment = 0;

  constructor(
    app: App,
    private readonly scope: CloseOutScope,
  ) {
    super(app);
  }

  get today(): string {
    return this.use(DateTimeFormatter).readersToday();
  }

  /** Undefined means all days. */
  get days(): DayRange | undefined {
    if (this.chosenDays || this.scope.loadWithoutDatesInitially) return this.chosenDays;

    return { startOn: addDays(this.today, -7), endOn: addDays(this.today, 1) };
  }

  get isFresh(): boolean {
    const { cache, catalog } = this.holdings;
    const age = this.clock.now().getTime() - (this.lastRefreshedAt?.getTime() ?? 0);

    return (
      age < FRESH_FOR_MS &&
      !CHANGED_BY.some((type) => cache.wasSavedSince(catalog.schemaOrStandIn(type), this.loadedAtMoment))
    );
  }

  get mayReview(): boolean {
    const { isAdmin, membershipOptions } = this.use(SessionUser);

    return (
      isAdmin || membershipOptions.brokerMemberships.length + membershipOptions.customerMemberships.length > 0
    );
  }

  get shiftsWithoutTimeCards(): Shift[] {
    return this.onThoseDays(this.loaded?.shifts);
  }

  get timeCardsRequiringSubmission(): Card[] {
    const now = this.clock.now();

    return this.onThoseDays(this.loaded?.submission).filter(
      ({ status, submitAt }) =>
        (status === 'editing' || status === 'rejected') && !(submitAt && submitAt > now),
    );
  }

  get timeCardsRequiringApproval(): Card[] {
    return this.onThoseDays(this.loaded?.approval).filter(({ status }) => status === 'submitted');
  }

  get timeCardsRequiringAudit(): Card[] {
    return this.onThoseDays(this.loaded?.audit).filter(
      (card) => card.isAuditingTimeCardApprovals && card.status === 'approved' && !card.isAudited,
    );
  }

  get timeCardsRequiringPayrollCertification(): Card[] {
    return this.onThoseDays(this.loaded?.payroll).filter((card) => card.isPayrollCertificationRequired);
  }

  /** The filter for shifts before `day` that have no time card. It reaches back as far as the longest choice of days. */
  shiftsBefore(day: Day): object {
    return {
      ...this.withoutTimeCard,
      'end-at-max': startOfDay(day, readersZone(this.clock)).toISOString(),
      'end-at-min': dateRangeOptions(this.today).at(-1)?.startOn,
    };
  }

  /** The filter for cards of any day that the user may approve. */
  get approvable(): object {
    return { 'approvable-by': this.use(SessionUser).userId, ...this.withinScope };
  }

  private get ofOrganization(): object {
    const { organizationModelName, organizationId } = this.scope;

    return organizationModelName ? { [organizationModelName]: organizationId } : {};
  }

  private get withinScope(): object {
    const { selectedCustomer } = this.scope;

    return { ...(selectedCustomer && { customer: selectedCustomer }), ...this.ofOrganization };
  }

  private get withoutTimeCard(): object {
    return {
      cancelled: false,
      'related-tender-status': 'accepted',
      'on-time-card': false,
      'tender-type': 'BrokerTender',
      'expects-time-cards': true,
      'is-managed': true,
      ...this.withinScope,
    };
  }

  *load(): Flow {
    const { days } = this;
    const queryAll = this.use(QueryAll);
    const cards = (filter: object, sort: string, include = PARTIES, meta?: Record<string, string>) =>
      queryAll.perform('time-card.status.time-card', {
        filter: { 'shift-date-min': days?.startOn, 'shift-date-max': days?.endOn, ...filter },
        sort,
        include,
        meta,
      });

    this.lastRefreshedAt = undefined;
    this.loadedAtMoment = this.holdings.cache.history.moment;
    this.loaded = yield* all({
      shifts: queryAll.perform('time-card.status.tender-job-schedule-shift', {
        filter: {
          ...this.withoutTimeCard,
          'shift-starts-before': this.startsBefore,
          'end-at-min': days?.startOn,
        },
        sort: '-start-at',
        include: [
          'accepted-trucker',
          'job-schedule-shift.accepted-customer-tender-job-schedule-shift',
          'job-schedule-shift.broker',
          'job-schedule-shift.customer',
          'job-schedule-shift.job',
          'job-schedule-shift.job.job-production-plan',
          'job-schedule-shift.job-site',
        ],
      }),
      submission: cards({ status: 'editing,rejected', ...this.withinScope }, 'start-at'),
      payroll: cards(
        { 'with-payroll-certification-requirement': true, ...this.ofOrganization },
        'start-at',
        `${PARTIES},time-card-payroll-certification`,
        {
          time_card: 'is_payroll_certification_required',
        },
      ),
      approval: this.mayReview ? cards({ status: 'submitted', ...this.approvable }, '-updated-at') : [],
      audit: this.mayReview
        ? cards(
            { status: 'approved', 'is-audited': false, ...this.approvable },
            '-updated-at',
            `${PARTIES},time-card-approval-audit`,
          )
        : [],
    });
    this.lastRefreshedAt = this.clock.now();
  }

  /** If the range ends today or earlier, its last day counts as a whole. */
  private get startsBefore(): string | undefined {
    const endOn = this.days?.endOn;

    return endOn && endOn <= this.today ? addDays(endOn, 1) : endOn;
  }

  private onThoseDays<Item extends Record<'startAt' | 'endAt', Maybe<Date>>>(
    items: readonly Item[] = [],
  ): Item[] {
    const { days, startsBefore } = this;
    if (!days || !startsBefore) return [...items];

    const from = startOfDay(days.startOn, readersZone(this.clock));
    const until = startOfDay(startsBefore, readersZone(this.clock));

    // A card that is still being entered may have no times yet.
    return items.filter(({ startAt, endAt }) => (!startAt || startAt < until) && (!endAt || endAt > from));
  }
}

export class CloseOuts extends Service {
  private readonly held = new Map<string, CloseOutLists>();

  for(scope: CloseOutScope): CloseOutLists {
    const key = [
      scope.organizationModelName,
      scope.organizationId,
      scope.selectedCustomer,
      scope.loadWithoutDatesInitially,
    ].join('|');
    const lists = this.held.get(key) ?? new CloseOutLists(this.app, scope);

    this.held.set(key, lists);

    return lists;
  }

  /** Makes an open dashboard load again. Call this after a change of time cards on the same page. */
  expire(): void {
    for (const lists of this.held.values()) {
      lists.lastRefreshedAt = undefined;
      lists.cardChangeCount += 1;
    }
  }
}
