import { cached } from '@core/reactive/cached';
import type { Flow } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { settled } from '@core/tasks/waits';
import { BoardPart } from '@core/views/board-part';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { isListed } from '@data/loading/record-list';
import { rereadOthers } from '@data/loading/reread-others';
import { startPoll } from '@data/polling/poll';
import { Store } from '@data/store/store';
import { MovementSettings } from '@features/equipment/dispatching/movement-settings';
import type { Plan, Trip } from '@features/equipment/dispatching/trip-plan';
import {
  DISPATCH_INCLUDES,
  loadTrips,
  loadTripsLeftBehind,
  tripsOn,
} from '@features/equipment/dispatching/trip-query';
import type { Movement, PlanNeed } from '@features/plan-crew/movements/equipment-movement-requirement-form';
import { type Day, daysBetween, endOfDay, startOfDay } from '@lib/dates/day';
import { groupToMap } from '@lib/lists/group-by';
import { sortBy } from '@lib/lists/sort-by';
import type { Maybe } from '@lib/values/presence';
import { getForemenFromContacts } from '@records/jobs/contact';
import { isCalledOff } from '@records/plans/status/is-called-off';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import type { MovementBoard } from './board';

const REFRESH_MS = 5 * 60_000;

const NEED = 'equipment-requirements';
const PLAN_INCLUDES = [
  'broker',
  'equipment-movement-trip-customer-cost-allocation',
  'customer',
  'project',
  NEED,
  ...[
    'job-production-plan',
    'job-site',
    'resource',
    'resource-classification',
    'inbound-movement-requirement',
    'outbound-movement-requirement',
    'inbound-movement-requirement.broker',
    'outbound-movement-requirement.broker',
  ].map((part) => `${NEED}.${part}`),
];

const MOVE_INCLUDES = [
  'broker',
  'equipment',
  'equipment.equipment-classification',
  'origin',
  'destination',
  'customer-explicit',
  'stop-requirements',
  ...['inbound', 'outbound'].flatMap((way) => [
    `${way}-requirement.job-production-plan`,
    `${way}-requirement.job-production-plan.project`,
    `${way}-requirement.resource`,
  ]),
];

/** The plans, moves and trips of the board's days. They are read from the store, so new records join and deleted ones leave. */
export class BoardLists extends BoardPart<MovementBoard> {
  readonly plansTask = modelTask(this, () => this.loadPlans());
  readonly movesTask = modelTask(this, () => this.loadMoves());
  readonly tripsTask = modelTask(this, () => this.loadTrips());

  /**
   * Loads the trips that stay on a day although their machines were put off. If that fails, the board shows without these trips.
   */
  private readonly leftBehindTask = modelTask(this, () => settled(spawn(this, () => this.loadLeftBehind())));

  /** The plans that each day showed last. They keep their order when other plans appear or disappear. */
  private readonly shownPlans = new Map<Day, readonly Plan[]>();

  override setUp(): void {
    this.watch(() => [this.board.brokerId, this.window], this.refreshAll);
    // Follows what drivers and colleagues do. It loads into the store, which the board shows. If it reloaded the tasks above, the board
    // would look as if it were loading each time.
    startPoll(this, { every: REFRESH_MS }, function* () {
      yield* this.loadMoves();
      yield* this.loadPlans();
      yield* this.loadTrips();
    });
  }

  readonly refreshAll = (): void => {
    for (const each of [this.movesTask, this.plansTask, this.tripsTask, this.leftBehindTask]) each.reload();
  };

  private *loadPlans(): Flow<Plan[]> {
    const returned = yield* this.queryPlans({
      broker: this.board.brokerId,
      'is-template': false,
      has_equipment_requirements: true,
      start_on_min: this.window.start,
      start_on_max: this.window.end,
    });
    const shown = this.days.flatMap((day) => this.plansOn(day));
    yield* rereadOthers({ shown, returned }, (ids) => this.queryPlans({ id: ids.join(',') }));

    return returned;
  }

  private *loadMoves(): Flow<Movement[]> {
    const returned = yield* this.queryMoves({
      broker: this.board.brokerId,
      'origin-at-min-min': this.window.start,
      'origin-at-min-max': this.window.end,
    });
    const shown = this.days.flatMap((day) => this.movesOn(day));
    yield* rereadOthers({ shown, returned }, (ids) => this.queryMoves({ id: ids.join(',') }));

    return returned;
  }

  private loadTrips(): Flow<Trip[]> {
    return loadTrips(this, this.tripDays, DISPATCH_INCLUDES);
  }

  private *loadLeftBehind(): Flow {
    yield* loadTripsLeftBehind(this, this.tripDays, yield* this.tripsTask.wait());
  }

  get isLoading(): boolean {
    return !(this.movesTask.isLoaded && this.plansTask.isLoaded && this.tripsTask.isLoaded);
  }

  get isEmpty(): boolean {
    return (
      this.days.every((day) => this.movesOn(day).length + this.plansOn(day).length === 0) &&
      this.trips.length === 0
    );
  }

  @cached get days(): Day[] {
    const { startOn, endOn } = this.board.screen.dateRange;

    return daysBetween(startOn, endOn);
  }

  /** The trips of all machines, even if the user has chosen to see only some. */
  @cached get allTrips(): Trip[] {
    return sortBy(tripsOn(this, this.tripDays), 'effectiveTripDate');
  }

  @cached get trips(): Trip[] {
    const { screen } = this.board;

    return this.allTrips.filter(
      (trip) =>
        this.hasChosenMachine(trip.equipments.map(({ id }) => id)) &&
        (!screen.showTripsWithIncompleteStops || trip.stops.some((stop) => !stop.isCompleted)),
    );
  }

  /** Returns the day's moves that still need a trip, or a pickup or drop on one. */
  movesOn(day: Day): Movement[] {
    const moves = this.use(Store)
      .peekAll('equipment-movement-requirement')
      .filter(
        (move) =>
          isListed(move) &&
          move.brokerId === this.board.brokerId &&
          move.originOn === day &&
          !move.isPlaced &&
          this.hasChosenMachine([move.equipmentId]),
      );

    return sortBy(moves, 'originAtMin');
  }

  plansOn(day: Day): readonly Plan[] {
    const isHidingWithoutForeman = this.use(MovementSettings).isOn('isHidingPlansWithoutForeman');
    const plans = [...(this.needsByDay.get(day)?.keys() ?? [])].filter(
      (plan) =>
        !plan.isTemplate &&
        plan.brokerId === this.board.brokerId &&
        !isCalledOff(plan) &&
        (!isHidingWithoutForeman || getForemenFromContacts(plan.contacts).length > 0),
    );
    const before = (this.shownPlans.get(day) ?? []).filter((plan) => plans.includes(plan));
    const shown = [...before, ...sortBy(plans, 'startAt').filter((plan) => !before.includes(plan))];
    // Remembers the order only once all pages are loaded, because the order still changes until then.
    if (this.plansTask.isLoaded) this.shownPlans.set(day, shown);

    return shown;
  }

  needsOn(day: Day, plan: Plan): readonly PlanNeed[] {
    return this.needsByDay.get(day)?.get(plan) ?? [];
  }

  /** The machines that plans need brought by lowboy, and that have no move yet. */
  @cached private get needsByDay(): ReadonlyMap<Maybe<Day>, ReadonlyMap<Plan, readonly PlanNeed[]>> {
    const settings = this.use(MovementSettings);
    const includesWaived = settings.isOn('isShowingEquipmentRequirementsNotRequiringInboundMovement');
    const isOnlyRequiring = settings.isOn('isShowingOnlyRequiringMovement');
    const store = this.use(Store);

    const needs = store.peekAll('equipment-requirement').flatMap((need) => {
      const plan = store.peek('job-production-plan', need.jobProductionPlanId ?? '');
      const isOpen =
        isListed(need) &&
        need.calculatedMobilizationMethod === 'lowboy' &&
        !need.inboundMovementRequirementId &&
        !need.outboundMovementRequirementId &&
        (includesWaived || !need.explicitDoesNotRequireMovement) &&
        (!isOnlyRequiring || !!need.requiresInboundMovement || !!need.requiresOutboundMovement) &&
        this.hasChosenMachine([need.resourceId]);

      return plan && isOpen ? { need, plan } : [];
    });

    return new Map(
      [...groupToMap(needs, ({ need }) => need.startOnEffective)].map(([day, ofDay]) => [
        day,
        new Map(
          [...groupToMap(ofDay, ({ plan }) => plan)].map(([plan, own]) => [
            plan,
            own.map(({ need }) => need),
          ]),
        ),
      ]),
    );
  }

  /** Whether the user wants to see what moves one of these machines. */
  hasChosenMachine(equipmentIds: readonly (string | null)[]): boolean {
    const chosen = this.board.screen.equipmentIds;

    return chosen.length === 0 || equipmentIds.some((id) => !!id && chosen.includes(id));
  }

  private queryPlans(filter: Readonly<Record<string, string | boolean>>) {
    return this.use(QueryAll).perform('job-production-plan', {
      filter,
      include: PLAN_INCLUDES,
      meta: { job_production_plans: 'contacts' },
      sort: 'startAt',
    });
  }

  private queryMoves(filter: Readonly<Record<string, string>>) {
    return this.use(QueryAll).perform('equipment-movement-requirement', { filter, include: MOVE_INCLUDES });
  }

  private get tripDays() {
    return { brokerId: this.board.brokerId, ...this.board.screen.dateRange };
  }

  get window(): { start: string; end: string } {
    const { startOn, endOn } = this.board.screen.dateRange;
    const zone = this.use(NavHierarchy).timeZoneId;

    return { start: startOfDay(startOn, zone).toISOString(), end: endOfDay(endOn, zone).toISOString() };
  }
}
