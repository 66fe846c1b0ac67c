import { tracked } from '@core/reactive/tracked';
import type { App } from '@core/services/app';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { ViewState } from '@core/views/view-state';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { EquipmentMovementTasks } from '@features/equipment/dispatching/equipment-movement-tasks';
import type { Trip } from '@features/equipment/dispatching/trip-plan';
import type {
  Movement,
  MovementLocation,
} from '@features/plan-crew/movements/equipment-movement-requirement-form';
import { STILL_ORDERED } from '@features/plans/machine-moves/take-machine-moves-along';
import { earliest, isSameInstant, latest } from '@lib/dates/compare-dates';
import type { Day } from '@lib/dates/day';
import { addHours } from '@lib/dates/instant';
import { instantAt } from '@lib/dates/time-of-day';
import type { Zone } from '@lib/dates/zone';
import { formatDayOfJob } from '@lib/labels/job-labels';
import { sortBy } from '@lib/lists/sort-by';
import { isEmptyObject } from '@lib/values/objects';
import { compact } from '@lib/values/presence';
import { FlashMessages } from '@platform/flash/flash-messages';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import {
  EquipmentMovementTripRequirementForm,
  type MoveSource,
  type StopKind,
} from './equipment-movement-trip-requirement-form';
import { EquipmentMovementTripStopForm } from './equipment-movement-trip-stop-form';
import { movementsOn, plannedWayBack } from './trip-moves';

type Stop = RecordOf<'equipment-movement-stop'>;
type StopRequirement = RecordOf<'equipment-movement-stop-requirement'>;

const FIRST_PICKUP_TIME = '07:00';
const USUAL_HOURS = 5;

export interface TripFormProps {
  brokerId: string;
  timeZoneId: Zone;
  /** The day of new moves. If that day is over, the machines of a trip go back today. */
  day: Day;
  /** The trip to edit. Load it with its stops, their moves and places. */
  trip?: Trip;
  /** If given, the form starts with the way back of this trip. Load it with `REVERSE_INCLUDES`. */
  tripToReverse?: Trip;
}

/** Edits a trip: its stops in order, and the machines that ride between them. */
export class EquipmentMovementTripForm extends ViewState<TripFormProps> {
  @tracked accessor stops: readonly EquipmentMovementTripStopForm[] = [];
  @tracked accessor moves: readonly EquipmentMovementTripRequirementForm[] = [];

  readonly isNew = !this.props.trip;
  readonly validations: Validations = validations(this, () => ({
    stops: [
      validates.inline(() => this.stops.length > 1 || 'A trip has at least two stops.'),
      validates.hasMany(),
    ],
    moves: [
      // The board finds a trip by the days of its machines, so it would lose a trip without any.
      validates.inline(() => !this.isNew || this.moves.length > 0 || 'Add the machine that the trip moves.'),
      validates.hasMany(),
    ],
  }));

  /** The saved trip. Kept after a refusal, so that the next try does not create a second one. */
  private trip = this.props.trip;
  /** A colleague may have reordered them since. */
  private stopsAsShown: readonly Stop[] = [];
  /** Stays true after a refused save, because some stops may have been reordered by then. */
  private isReordered = false;
  private removedStops: readonly Stop[] = [];
  private removedStopLinks: readonly StopRequirement[] = [];
  private readonly formerPickupAt: Date | undefined;
  private readonly formerStopsWithMachines: readonly EquipmentMovementTripStopForm[];

  constructor(app: App, props: TripFormProps) {
    super(app, props);

    if (props.trip) this.fillFrom(props.trip);
    else if (props.tripToReverse) this.generateReverseTrip(props.tripToReverse);
    else this.stops = [new EquipmentMovementTripStopForm(), new EquipmentMovementTripStopForm()];

    this.formerPickupAt = this.firstPickupAt;
    this.formerStopsWithMachines = this.stopsWithMachines;
  }

  /** When the first machine leaves. Without machines, this is the usual time on the trip's day. */
  get startAt(): Date {
    return this.moves[0]?.originAtMin ?? this.usualStartAt;
  }

  private get firstPickupAt(): Date | undefined {
    return earliest(this.moves.map(({ originAtMin }) => originAtMin));
  }

  private get stopsWithMachines(): EquipmentMovementTripStopForm[] {
    return compact(this.moves.flatMap(({ pickup, drop }) => [pickup, drop]));
  }

  private get usualStartAt(): Date {
    const { day, timeZoneId, tripToReverse } = this.props;
    const { today } = this.use(NavHierarchy);

    return instantAt(tripToReverse && day < today ? today : day, FIRST_PICKUP_TIME, timeZoneId);
  }

  isInOrder({ pickup, drop }: EquipmentMovementTripRequirementForm): boolean {
    return !pickup || !drop || this.stops.indexOf(pickup) < this.stops.indexOf(drop);
  }

  readonly addStop = (): void => {
    this.stops = [...this.stops, new EquipmentMovementTripStopForm()];
  };

  readonly addMove = (): void => {
    const [first, second] = this.stops;
    const move = this.newMove({}, this.startAt);

    if (first && second && this.stops.length === 2 && !first.isCompleted) {
      move.setPickup(first);
      move.setDrop(second);
    }
    this.moves = [...this.moves, move];
  };

  setLocation(stop: EquipmentMovementTripStopForm, location: MovementLocation | null): void {
    stop.location = location;

    for (const move of this.moves) {
      if (move.pickup === stop) move.setPickup(stop);
      if (move.drop === stop) move.setDrop(stop);
    }
  }

  moveStop(stop: EquipmentMovementTripStopForm, by: 1 | -1): void {
    const others = this.stops.filter((each) => each !== stop);

    this.stops = others.toSpliced(this.stops.indexOf(stop) + by, 0, stop);
  }

  removeStop(stop: EquipmentMovementTripStopForm): void {
    this.stops = this.stops.filter((each) => each !== stop);
    this.removedStops = compact([...this.removedStops, stop.saved]);

    for (const move of this.moves) {
      if (move.pickup === stop) move.setPickup(null);
      if (move.drop === stop) move.setDrop(null);
    }
  }

  /** Takes a move off the trip. The move itself stays, and can go on another trip. */
  removeMove(move: EquipmentMovementTripRequirementForm): void {
    this.moves = this.moves.filter((each) => each !== move);
    this.removedStopLinks = [...this.removedStopLinks, ...move.stopLinks.values()];
  }

  /**
   * Removes the stops whose machines were all taken off the trip, or sent to other stops. Otherwise the driver would go there for
   * nothing.
   */
  private removeEmptiedStops(): void {
    const { stopsWithMachines: needed } = this;

    for (const stop of this.stops.filter((each) => this.formerStopsWithMachines.includes(each)))
      if (this.stops.length > 2 && !stop.isCompleted && !needed.includes(stop)) this.removeStop(stop);
  }

  *save(): Flow<Trip> {
    this.removeEmptiedStops();
    const { brokerId, tripToReverse } = this.props;
    const moves = tripToReverse ? movementsOn(tripToReverse) : this.moves;
    const served = moves.find(({ inboundRequirement }) => inboundRequirement);
    const trip = (this.trip ??= yield* this.use(EquipmentMovementTasks).createTrip(brokerId, served));

    yield* this.saveStops(trip);
    for (const move of this.moves) yield* this.saveMove(move);

    for (const record of [...this.removedStopLinks, ...this.removedStops])
      if (!record.isDestroyed) yield* record.destroyRecord();

    this.tellOfFormerStart();
    return trip;
  }

  /** The driver's shift begins when the trip's own plan does. That plan does not follow the machines. */
  private tellOfFormerStart(): void {
    const { firstPickupAt, formerPickupAt } = this;
    const plan = this.moves[0]?.saved?.orderedLowboy;

    if (plan && ![formerPickupAt, plan.startAt].some((at) => isSameInstant(at, firstPickupAt)))
      this.use(FlashMessages).warnOfEach(STILL_ORDERED, formatDayOfJob(plan));
  }

  private *saveStops(trip: Trip): Flow {
    this.isReordered ||= this.stops.some(({ saved }, index) => saved !== this.stopsAsShown[index]);

    for (const [sequencePosition, stop] of this.stops.entries()) {
      const { saved } = stop;
      const changes = stop.changes.to(saved);
      if (saved && !this.isReordered && isEmptyObject(changes)) continue;

      stop.saved = yield* saveValues(
        saved ?? this.use(Store).create('equipment-movement-stop', { trip }),
        { ...changes, sequencePosition },
        { include: 'trip,location' },
      );
      stop.changes.settle();
    }
  }

  private *saveMove(move: EquipmentMovementTripRequirementForm): Flow {
    if (move.hasChanges) yield* move.save();
    const { saved: requirement } = move;

    for (const [kind, stop] of [
      ['origin', move.pickup?.saved],
      ['destination', move.drop?.saved],
    ] as const) {
      const link = move.stopLinks.get(kind);
      if (!stop || !requirement || (link?.stop === stop && link.requirement === requirement)) continue;
      if (link && !(kind in move.changedStops.to(link))) continue;

      move.stopLinks.set(
        kind,
        yield* saveValues(
          link ?? this.use(Store).create('equipment-movement-stop-requirement', { kind }),
          { stop, requirement },
          { include: 'stop,requirement' },
        ),
      );
    }
  }

  private fillFrom(trip: Trip): void {
    const formOf = new Map(
      sortBy(trip.stops, 'sequenceIndex').map((stop) => [
        stop,
        new EquipmentMovementTripStopForm(stop.location, stop),
      ]),
    );
    this.stopsAsShown = [...formOf.keys()];
    this.stops = [...formOf.values()];

    this.moves = movementsOn(trip).map((movement) => {
      const linkOf = (kind: StopKind) =>
        trip.stops
          .flatMap(({ stopRequirements }) => stopRequirements)
          .find((link) => link.kind === kind && link.requirement === movement);
      const stopOf = (link: StopRequirement | undefined) => (link?.stop && formOf.get(link.stop)) ?? null;
      const [pickup, drop] = [linkOf('origin'), linkOf('destination')];

      const move = this.moveOf({ movement, pickup: stopOf(pickup), drop: stopOf(drop) });
      if (pickup) move.stopLinks.set('origin', pickup);
      if (drop) move.stopLinks.set('destination', drop);

      return move;
    });
  }

  /** Fills the form with the way back. Each machine goes from its drop to its pickup, and the stops are in reverse order. */
  private generateReverseTrip(trip: Trip): void {
    const stops = sortBy(trip.stops, 'sequenceIndex').toReversed();
    const formOf = new Map(stops.map((stop) => [stop, new EquipmentMovementTripStopForm(stop.location)]));
    this.stops = [...formOf.values()];

    this.moves = stops.flatMap((stop) =>
      stop.dropRequirements.flatMap(({ requirement }) => {
        const pickedUpAt = stops.find(({ pickupRequirements }) =>
          pickupRequirements.some((link) => link.requirement === requirement),
        );
        const planned = plannedWayBack(requirement, pickedUpAt?.location);
        const move = planned ? this.moveOf({ movement: planned }) : this.newWayBack(requirement);
        move.setPickup(formOf.get(stop) ?? null);
        move.setDrop((pickedUpAt && formOf.get(pickedUpAt)) ?? null);

        return requirement ? move : [];
      }),
    );
  }

  private newWayBack(outward: Movement | null): EquipmentMovementTripRequirementForm {
    return this.newMove(
      {
        equipmentId: outward?.equipmentId,
        // The way back belongs to the same plan, so that its customer pays for it, too.
        outboundRequirement: outward?.inboundRequirement,
        customerExplicitId: outward?.customerExplicitId,
      },
      // Before that, the machine is still on its way, or at work.
      latest([this.usualStartAt, outward?.destinationAtMax, outward?.inboundRequirement?.expectedEndAt]),
    );
  }

  private newMove(
    initial: MoveSource['initial'],
    originAtMin = this.usualStartAt,
  ): EquipmentMovementTripRequirementForm {
    return this.moveOf({
      initial: { originAtMin, destinationAtMax: addHours(originAtMin, USUAL_HOURS), ...initial },
    });
  }

  private moveOf(source: Omit<MoveSource, 'trip' | 'brokerId'>): EquipmentMovementTripRequirementForm {
    const { brokerId } = this.props;

    return new EquipmentMovementTripRequirementForm(this.app, { trip: this, brokerId, ...source });
  }
}
