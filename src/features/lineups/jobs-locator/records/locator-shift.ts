import { cached } from '@core/reactive/cached';
import { lazy } from '@core/reactive/lazy';
import { tracked } from '@core/reactive/tracked';
import { belongsTo, hasMany } from '@core/store/fields';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { type Task, task } from '@core/tasks/task';
import { all } from '@core/tasks/waits';
import { lightCopy } from '@data/records/record';
import { Server } from '@data/server/server';
import { earliest, latest } from '@lib/dates/compare-dates';
import { addMinutes, wholeMinutesBetween } from '@lib/dates/instant';
import { sortBy } from '@lib/lists/sort-by';
import { mean } from '@lib/numbers/statistics';
import { compact, isPresent, type Maybe } from '@lib/values/presence';
import type { AddressedSite, Point } from '@platform/maps/geometry';
import { endAtDateOf } from '@records/time-cards/total-minutes';
import type { LocatorPlan } from './locator-plan';

const COST_PER_HOUR = 90;

type Ticket = RecordOf<'jobs-locator.material-transaction'>;
type Site = RecordOf<'jobs-locator.job-site' | 'jobs-locator.material-site'>;

interface Way {
  miles: number;
  minutes: number;
}

export interface DriverLocationEstimateWrapper {
  /** The driver's user id. */
  id: string;
  isLive: boolean;
  userLocationEstimate: RecordOf<'user-location-estimate'>;
  lastKnownLatencySecondsDiff?: number | null;
}

const pointOf = (site: Maybe<AddressedSite>): Point => ({
  latitude: site?.addressLatitude,
  longitude: site?.addressLongitude,
});

/** A truck's shift on a plan, with the distance, time and cost of moving the truck to another plan. */
export class LocatorShift extends lightCopy(
  'jobs-locator',
  'tender-job-schedule-shift',
  ['startAt', 'cancelledAt'],
  {
    jobProductionPlan: belongsTo('job-production-plan', {
      inverse: 'tenderJobScheduleShifts',
      clientOnly: true,
      sync: true,
    }),
    tender: belongsTo('tender', { polymorphic: true, sync: true }),
    acceptedTrucker: belongsTo('trucker', { readOnly: true, sync: true }),
    jobScheduleShift: belongsTo('job-schedule-shift', { sync: true }),
    trailer: belongsTo('trailer', { sync: true }),
    timeCardPreApproval: belongsTo('time-card-pre-approval', { readOnly: true, sync: true }),
    sellerOperationsContact: belongsTo('user', { sync: true }),
    trips: hasMany('trip', { inverse: 'tenderJobScheduleShift', sync: true }),
    serviceEvents: hasMany('service-event', { inverse: 'tenderJobScheduleShift', sync: true }),
    timeCards: hasMany('time-card', { inverse: 'tenderJobScheduleShift', sync: true }),
    truckerShiftSet: belongsTo('trucker-shift-set', { inverse: 'tenderJobScheduleShifts', sync: true }),
  },
) {
  @tracked accessor driverLocationEstimateWrapper: DriverLocationEstimateWrapper | undefined;
  @tracked accessor travelMinutesToReceivingPlan: number | undefined;
  @tracked accessor travelMilesToReceivingPlan: number | undefined;
  @tracked accessor movementCost: number | undefined;

  get isWorking(): boolean {
    const { tender } = this;
    const isAccepted = tender?.status === 'accepted' || tender?.status === 'sourced';

    return isAccepted && !this.cancelledAt && tender.isA('jobs-locator.broker-tender');
  }

  get hasTimeCardPreApproval(): boolean {
    return !!this.timeCardPreApproval;
  }

  get trailerClassification(): Maybe<RecordOf<'jobs-locator.trailer-classification'>> {
    return this.trailer?.trailerClassification;
  }

  // The truck's work so far

  get readyToWorkEvent(): RecordOf<'jobs-locator.service-event'> | undefined {
    return this.serviceEvents.find((event) => event.kind === 'ready_to_work');
  }

  get timeCardStartAt(): Date | undefined {
    return earliest(this.timeCards.map((card) => card.startAt));
  }

  get timeCardEndAt(): Date | undefined {
    return latest(this.timeCards.map(endAtDateOf));
  }

  get minutesWorked(): number {
    const startAt = this.timeCardStartAt ?? this.readyToWorkEvent?.occurredAt;

    return startAt ? wholeMinutesBetween(startAt, this.timeCardEndAt ?? this.now) : 0;
  }

  get hasLessThanFiveHoursOfWork(): boolean {
    return this.jobProductionPlan?.shiftsWithLessThanFiveHoursOfWork.includes(this) ?? false;
  }

  /** Includes the tickets that do not count. */
  get tickets(): Ticket[] {
    return this.trips.flatMap((trip) => trip.materialTransactions);
  }

  @cached get transactions(): Ticket[] {
    const counted = this.tickets.filter((ticket) => ticket.isQuantifiable);

    return sortBy(counted, (ticket) => ticket.transactionAt?.getTime());
  }

  get lastMaterialTransaction(): Ticket | undefined {
    return this.transactions.at(-1);
  }

  get lastTrip(): RecordOf<'jobs-locator.trip'> | undefined {
    return this.lastMaterialTransaction?.trip ?? this.trips.at(-1);
  }

  /** The truck's own mean, once it has two loads. Until then, the plan's. */
  get averageCycleTime(): number | null {
    const own = mean(compact(this.transactions.map((ticket) => ticket.cycleMinutes)));

    return (
      own ?? this.jobProductionPlan?.averageCycleTime ?? this.jobProductionPlan?.plannedCycleTime ?? null
    );
  }

  get minSinceLastTransaction(): number | undefined {
    const at = this.lastMaterialTransaction?.at;

    return at ? wholeMinutesBetween(at, this.now) : undefined;
  }

  /** A truck counts as working until its time card ends, or until two cycles have gone by without a load. */
  get isTruckActive(): boolean {
    const now = this.use(Server).now();
    if (this.timeCardEndAt) return now < this.timeCardEndAt;

    const ready = this.readyToWorkEvent;
    const lastSeenAt = ready && (this.lastMaterialTransaction?.at ?? ready.occurredAt);
    return !!lastSeenAt && now < addMinutes(lastSeenAt, 2 * (this.averageCycleTime ?? 0));
  }

  // Where the truck is, and where it goes next

  get startSite(): Maybe<Site> {
    return this.jobScheduleShift?.startSite ?? this.jobProductionPlan?.startSite;
  }

  get materialSite(): Site | undefined {
    const { lastTrip, jobScheduleShift, jobProductionPlan } = this;
    const sites = [
      lastTrip?.origin,
      lastTrip?.destination,
      jobScheduleShift?.startSite,
      jobProductionPlan?.materialSites[0],
    ];

    return compact(sites).find((site) => site.isMaterialSite);
  }

  /** When the truck's next ticket is due. Undefined after its time card has ended. */
  get nextTransactionExpectedAt(): Maybe<Date> {
    return this.timeCardEndAt ? undefined : (this.afterCycles(1) ?? this.startAt);
  }

  /** When the truck is empty again. Undefined until its driver has checked in, or the truck has a ticket. */
  get nextUnloadExpectedAt(): Date | undefined {
    return this.timeCardEndAt ? undefined : this.afterCycles(0.5);
  }

  /**
   * After a ticket, a truck that starts at a material site is loaded for half a cycle. A truck that starts at a job site is
   * loaded in the other half.
   */
  get isTruckLoaded(): boolean {
    const { averageCycleTime: cycle, minSinceLastTransaction: minutes } = this;
    if (!cycle || minutes === undefined) return false;

    return this.startSite?.isMaterialSite ? cycle / 2 > minutes : cycle / 2 < minutes;
  }

  /** When the truck could be at the plan for which `calculateMovementImpactTask` ran last. */
  get canArriveAtReceivingPlanBy(): Date | undefined {
    const minutes = this.travelMinutesToReceivingPlan;

    return this.nextUnloadExpectedAt && isPresent(minutes) ? addMinutes(this.now, minutes) : undefined;
  }

  /** Leaves all three results empty if the maps do not know a way that the move needs. */
  @lazy get calculateMovementImpactTask(): Task<void, [receivingPlan: LocatorPlan | undefined]> {
    return task(this as LocatorShift, { policy: 'restartable' }, function* (receivingPlan): Flow {
      this.setWayToReceivingPlan(yield* this.wayTo(receivingPlan));
    });
  }

  setWayToReceivingPlan(way: Way | undefined): void {
    this.travelMinutesToReceivingPlan = way?.minutes;
    this.travelMilesToReceivingPlan = way?.miles;
    this.movementCost = way && (way.minutes / 60) * COST_PER_HOUR;
  }

  private get now(): Date {
    return this.jobProductionPlan?.now ?? this.use(Server).now();
  }

  /** Counts the cycles from the last ticket, or else from the start of a shift whose driver has checked in. */
  private afterCycles(count: number): Date | undefined {
    const { averageCycleTime: cycle, lastMaterialTransaction: last, readyToWorkEvent, startAt } = this;
    if (!cycle) return undefined;

    const hasBegun = readyToWorkEvent && startAt && this.use(Server).now() >= startAt;
    const from = last?.at ?? (hasBegun ? startAt : null);
    return from ? addMinutes(from, cycle * count) : undefined;
  }

  private *wayTo(receivingPlan: LocatorPlan | undefined): Flow<Way | undefined> {
    const plan = this.jobProductionPlan;
    if (!plan || !receivingPlan || receivingPlan === plan || plan.materialSites.length === 0)
      return undefined;

    const { lastTrip, startSite, isTruckLoaded, driverLocationEstimateWrapper: live } = this;
    const origin = lastTrip ? lastTrip.origin : startSite;
    const ownDestination = startSite && !startSite.isMaterialSite ? plan.materialSites[0] : plan.jobSite;
    const [from, to] = [pointOf(origin), pointOf(lastTrip ? lastTrip.destination : ownDestination)];
    const target = pointOf(receivingPlan.selectedStartSite ?? receivingPlan.startSite);

    const estimate = live?.isLive ? live.userLocationEstimate : undefined;
    const parked = !isTruckLoaded && this.readyToWorkEvent ? to : from;
    const position = estimate
      ? { latitude: estimate.lastKnownLatitude, longitude: estimate.lastKnownLongitude }
      : parked;

    if (!isTruckLoaded) return yield* wayBetween(receivingPlan, position, target);

    // The truck first delivers its load. Its cycle tells how long that still takes.
    const restMiles = yield* receivingPlan.getDistanceTask.perform(position, to);
    const next = yield* wayBetween(receivingPlan, to, target);
    if (!isPresent(restMiles) || !next) return undefined;

    // Both values are known here. Otherwise the truck would not count as loaded.
    const [minutes, half] = [this.minSinceLastTransaction ?? 0, (this.averageCycleTime ?? 0) / 2];
    const share = minutes < 2 * half ? Math.abs((minutes - half) / half) : 1;

    return {
      miles: restMiles * (estimate ? 1 : share) + next.miles,
      minutes: half * share + next.minutes,
    };
  }
}

/** Returns the way between two points. All trucks ask the plan that needs them, so that they share its look-ups. */
function* wayBetween(receivingPlan: LocatorPlan, from: Point, to: Point): Flow<Way | undefined> {
  const [miles, minutes] = yield* all([
    receivingPlan.getDistanceTask.perform(from, to),
    receivingPlan.getDrivingTimeTask.perform(from, to),
  ]);

  return isPresent(miles) && isPresent(minutes) ? { miles, minutes } : undefined;
}
