import { cached } from '@core/reactive/cached';
import { tracked } from '@core/reactive/tracked';
import type { Flow, Run } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { all, failuresOf } from '@core/tasks/waits';
import { ViewState } from '@core/views/view-state';
import { QueryAll } from '@data/loading/query-all';
import { startPoll } from '@data/polling/poll';
import { Server } from '@data/server/server';
import { Store } from '@data/store/store';
import type { Day } from '@lib/dates/day';
import { addMinutes, minutesBetween } from '@lib/dates/instant';
import { splitCommaList, toggled } from '@lib/lists/membership';
import { sortBy } from '@lib/lists/sort-by';
import { uniq } from '@lib/lists/uniq';
import { compact, isPresent, type Maybe } from '@lib/values/presence';
import { LIVE_THRESHOLD_MINUTES } from '@records/user-locations/last-known';
import { bestMovableShifts } from './best-movable-shifts';
import { type CellColors, cellColors, type CellKind } from './cell-colors';
import type { LocatorPlan } from './records/locator-plan';
import type { LocatorShift } from './records/locator-shift';

const REFRESH_EVERY_MS = 60_000;
const PLANS_FRESH_FOR_MINUTES = 5;

const DRIVER_FILTERS = [
  { attribute: 'showActiveDrivers', label: 'Active drivers only' },
  { attribute: 'showDriversWithSingleAssignment', label: 'Drivers with one shift only' },
  { attribute: 'showPlansWithMovableShiftsOnly', label: 'Plans with trucks to move only' },
] as const;

export type DriverFilter = (typeof DRIVER_FILTERS)[number]['attribute'];

interface Props {
  day: Day;
  plans: readonly LocatorPlan[];
  /** Filters the plans by these trailer classes: ids, joined by commas. An empty text clears the filter. */
  setTrailerClassificationsOnPlanSelect: (ids: string) => void;
  reloadPlans?: () => void;
  /** Loads the plans again, and returns the load, so that the trucks' refresh can wait for the new tickets. */
  refreshPlans: () => Run<unknown>;
}

/** Ranks the trucks of a day's other plans by the cost of moving them to the plan that needs them. */
export class TruckMover extends ViewState<Props> {
  @tracked accessor truckReceiverPlanId: string | undefined;
  @tracked accessor truckerShiftIdsToMove: readonly string[] = [];

  @tracked accessor showActiveDrivers = true;
  @tracked accessor showDriversWithSingleAssignment = true;
  @tracked accessor showPlansWithMovableShiftsOnly = true;
  @tracked accessor filterByTruckDistanceMiles: number | null = null;
  @tracked accessor filterByHoursWorked: number | null = null;
  @tracked private accessor areActiveDriversMissing = false;
  private plansRefreshedAt = this.use(Server).now();

  /** The longest way to the receiving plan, in hours. */
  @tracked accessor maxTravelTimeBetweenSites: number | undefined;
  /** The longest of the shortest tenth of the ways, in minutes. */
  @tracked accessor maxTravelTimeBetweenSites10ThPct: number | undefined;
  @tracked accessor maxMovementCost: number | undefined;

  override setUp(): void {
    // The chosen plan belongs to one day, so changing the day ends the search.
    this.watch(
      () => this.props.day,
      () => this.truckReceiverPlanId && this.leave(),
    );
    // Distances and costs belong to one receiving plan and its start site. When either changes, the old values are cleared,
    // because the maps may need long for the new ones.
    this.watch(
      () => [this.truckReceiverPlanId, this.truckReceiverPlan?.selectedStartSite?.clientId],
      () => {
        for (const shift of this.use(Store).peekAll('jobs-locator.tender-job-schedule-shift'))
          shift.setWayToReceivingPlan(undefined);
      },
    );
    this.watch(
      () => [
        this.truckReceiverPlanId,
        this.truckReceiverPlan?.selectedStartSite?.clientId,
        this.props.plans.map(({ id }) => id),
      ],
      ([planId]) => planId && this.rankTask.start(),
    );
    // The filter stays in the address. Otherwise, the page would lack plans when the user comes back.
    this.onDestroy(() => this.truckReceiverPlanId && this.leave());
    startPoll(this, { every: REFRESH_EVERY_MS }, function* (): Flow {
      // If the plans cannot load, the page says so. The trucks' positions are refreshed all the same.
      yield* failuresOf([this.followPlansTask.perform()]);
      if (this.truckReceiverPlanId) yield* this.rankTask.perform();
    });
  }

  get truckReceiverPlan(): LocatorPlan | undefined {
    return this.use(Store).peek('jobs-locator.job-production-plan', this.truckReceiverPlanId);
  }

  /** The chosen trucks. They stay chosen when the receiving plan changes, except for trucks that already work on it. */
  get truckerShiftsToMove(): LocatorShift[] {
    const store = this.use(Store);

    return compact(
      this.truckerShiftIdsToMove.map((id) => store.peek('jobs-locator.tender-job-schedule-shift', id)),
    ).filter((shift) => shift.jobProductionPlan?.id !== this.truckReceiverPlanId);
  }

  @cached get allBrokerShifts(): LocatorShift[] {
    return this.props.plans.flatMap((plan) => plan.brokerShifts);
  }

  /** The trucks of the other plans that pass the filters. A truck that the user has chosen always stays. */
  @cached get shiftMovementCandidates(): LocatorShift[] {
    const { truckReceiverPlanId, filterByTruckDistanceMiles: miles, filterByHoursWorked: hours } = this;
    if (!truckReceiverPlanId) return [];

    return this.allBrokerShifts.filter(
      (shift) =>
        shift.jobProductionPlan?.id !== truckReceiverPlanId &&
        (this.truckerShiftIdsToMove.includes(shift.id) ||
          ((!this.showActiveDrivers || shift.isTruckActive) &&
            (!this.showDriversWithSingleAssignment || shift.truckerShiftSet?.hasMultipleShifts !== true) &&
            (miles === null || (shift.travelMilesToReceivingPlan ?? 0) <= miles) &&
            (hours === null || shift.minutesWorked / 60 <= hours))),
    );
  }

  @cached get filteredPlans(): LocatorPlan[] {
    const { truckReceiverPlanId: receiverId } = this;
    if (!receiverId || !this.showPlansWithMovableShiftsOnly) return [...this.props.plans];

    const sources = new Set(this.shiftMovementCandidates.map((shift) => shift.jobProductionPlan));
    return this.props.plans.filter((plan) => plan.id === receiverId || sources.has(plan));
  }

  @cached get bestMovableShifts() {
    return bestMovableShifts(this.truckReceiverPlan, this.shiftMovementCandidates);
  }

  get driverFilters() {
    return DRIVER_FILTERS.map((filter) => ({
      ...filter,
      isDisabled: filter.attribute === 'showActiveDrivers' && this.areActiveDriversMissing,
    }));
  }

  /** The active driver filters, in the form that `setDriverFilters` takes. */
  get selectedDriverFilters(): string {
    const isOn = ({ attribute }: { attribute: DriverFilter }) => this[attribute];
    return this.driverFilters
      .filter(isOn)
      .map(({ attribute }) => attribute)
      .join(',');
  }

  /** Chooses the plan that needs trucks. Choosing the same plan again ends the search. */
  setTruckReceiverPlan(planId: string): void {
    if (planId === this.truckReceiverPlanId) {
      this.leave();
      return;
    }

    this.truckReceiverPlanId = planId;
    this.areActiveDriversMissing = !this.allBrokerShifts.some((shift) => shift.isTruckActive);
    if (this.areActiveDriversMissing) this.showActiveDrivers = false;

    const classes = this.truckReceiverPlan?.trailerClassificationIds ?? [];
    this.props.setTrailerClassificationsOnPlanSelect(classes.join(','));
  }

  setTruckerShiftIdsToMove(shiftId: string): void {
    const isChosen = this.truckerShiftIdsToMove.includes(shiftId);

    this.truckerShiftIdsToMove = toggled(this.truckerShiftIdsToMove, shiftId);
    if (isChosen) this.props.reloadPlans?.();
  }

  /** Unticks a driver who has moved. Otherwise a second try of the move would send the driver again. */
  readonly forgetDriver = (driverId: Maybe<string>): void => {
    for (const shift of this.truckerShiftsToMove)
      if (shift.sellerOperationsContactId === driverId) this.setTruckerShiftIdsToMove(shift.id);
  };

  unsetTruckMoverMode(): void {
    this.truckReceiverPlanId = undefined;
    this.truckerShiftIdsToMove = [];
    this.filterByTruckDistanceMiles = this.filterByHoursWorked = null;
    this.areActiveDriversMissing = false;
    for (const { attribute } of DRIVER_FILTERS) this[attribute] = true;
  }

  private leave(): void {
    this.props.setTrailerClassificationsOnPlanSelect('');
    this.unsetTruckMoverMode();
  }

  setDriverFilters(names: string): void {
    const chosen = splitCommaList(names);
    for (const { attribute } of DRIVER_FILTERS) this[attribute] = chosen.includes(attribute);
  }

  getColors(value: Maybe<number>, kind: CellKind): CellColors {
    return cellColors(value, kind, this);
  }

  setMaxTravelTimeBetweenSites(values: readonly Maybe<number>[]): void {
    const distinct = sortBy(uniq(values.filter(isPresent)), (minutes) => minutes);

    if (distinct.length > 1) this.maxTravelTimeBetweenSites = Math.ceil(Math.max(...distinct) / 60);
    this.maxTravelTimeBetweenSites10ThPct =
      distinct.length > 1 ? distinct[Math.ceil(distinct.length / 10) - 1] : undefined;
  }

  setMaxMovementCost(values: readonly Maybe<number>[]): void {
    const distinct = uniq(values.filter(isPresent));

    this.maxMovementCost = distinct.length > 1 ? Math.ceil(Math.max(...distinct)) : undefined;
  }

  readonly getDriverLocationEstimatesTask = task(this, { policy: 'restartable' }, function* (): Flow {
    const shifts = this.allBrokerShifts;
    const user = uniq(compact(shifts.map((shift) => shift.sellerOperationsContactId))).join(',');
    if (!this.truckReceiverPlanId || !user) return;

    const now = this.use(Server).now();
    const estimates = yield* this.use(QueryAll).perform('user-location-estimate', {
      filter: {
        user,
        as_of: now.toISOString(),
        earliest_event_at: addMinutes(now, -LIVE_THRESHOLD_MINUTES).toISOString(),
      },
    });

    // The server sends nothing for a driver whose phone has gone silent, so that driver's last position stops being live.
    for (const shift of shifts) {
      const last = shift.driverLocationEstimateWrapper;
      if (last?.isLive && !estimates.some(({ userId }) => userId === last.id))
        shift.driverLocationEstimateWrapper = { ...last, isLive: false };
    }

    for (const userLocationEstimate of estimates) {
      const { userId, isLive, lastKnownLatencySecondsDiff } = userLocationEstimate;
      const shift = shifts.find((each) => each.sellerOperationsContactId === userId);
      if (shift && userId)
        shift.driverLocationEstimateWrapper = {
          id: userId,
          isLive,
          userLocationEstimate,
          lastKnownLatencySecondsDiff,
        };
    }
  });

  /** Works out what it would cost to move each truck of the other plans. */
  readonly rankTask = task(this, { policy: 'restartable' }, function* (): Flow {
    const receiver = this.truckReceiverPlan;
    const shifts = this.allBrokerShifts.filter((shift) => shift.jobProductionPlan !== receiver);

    // Without the drivers' positions, the trucks are ranked by where their loads took them.
    yield* failuresOf([this.getDriverLocationEstimatesTask.perform()]);
    yield* all(shifts.map((shift) => shift.calculateMovementImpactTask.perform(receiver)));

    this.setMaxTravelTimeBetweenSites(shifts.map((shift) => shift.travelMinutesToReceivingPlan));
    this.setMaxMovementCost(shifts.map((shift) => shift.movementCost));
  });

  /** Loads the new tickets before `now` moves on. Otherwise, every plan would soon count as idle. */
  private readonly followPlansTask = task(this, function* (): Flow {
    const server = this.use(Server);

    if (minutesBetween(this.plansRefreshedAt, server.now()) >= PLANS_FRESH_FOR_MINUTES) {
      yield* this.props.refreshPlans();
      this.plansRefreshedAt = server.now();
    }

    const now = server.now();
    for (const plan of this.props.plans) plan.now = now;
  });
}
