import { tracked } from '@core/reactive/tracked';
import type { App } from '@core/services/app';
import type { RecordOf } from '@core/store/record-types';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import {
  EquipmentMovementRequirementForm,
  type MovementSource,
  type PlanNeed,
} from '@features/plan-crew/movements/equipment-movement-requirement-form';
import { randomId } from '@lib/text/random-id';
import { Changes } from '@ui/forms/changes';
import type { EquipmentMovementTripForm } from './equipment-movement-trip-form';
import type { EquipmentMovementTripStopForm } from './equipment-movement-trip-stop-form';

type StopRequirement = RecordOf<'equipment-movement-stop-requirement'>;
export type StopKind = 'origin' | 'destination';

export interface MoveSource extends MovementSource {
  trip: EquipmentMovementTripForm;
  pickup?: EquipmentMovementTripStopForm | null;
  drop?: EquipmentMovementTripStopForm | null;
}

/** A machine on the trip, with the stops where it is picked up and dropped. */
export class EquipmentMovementTripRequirementForm extends EquipmentMovementRequirementForm {
  readonly key = randomId();
  @tracked accessor pickup: EquipmentMovementTripStopForm | null;
  @tracked accessor drop: EquipmentMovementTripStopForm | null;

  protected override readonly isPartOfTripForm = true;

  readonly stopLinks = new Map<StopKind, StopRequirement>();
  readonly changedStops: Changes<Record<StopKind, EquipmentMovementTripStopForm | null>>;

  override readonly validations: Validations = validations(this, () => ({
    ...this.rules,
    pickup: [
      validates.presence(),
      validates.inline(
        () =>
          !this.isOriginMismatched || `The machine is to be picked up at ${this.origin?.name ?? 'no place'}.`,
      ),
    ],
    drop: [
      validates.presence(),
      validates.inline(() => this.trip.isInOrder(this) || 'The drop must come after the pickup.'),
      validates.inline(
        () =>
          !this.isDestinationMismatched ||
          `The machine is to be dropped at ${this.destination?.name ?? 'no place'}.`,
      ),
    ],
  }));

  private readonly trip: EquipmentMovementTripForm;

  constructor(app: App, { trip, pickup = null, drop = null, ...source }: MoveSource) {
    super(app, source);
    this.trip = trip;
    this.pickup = pickup;
    this.drop = drop;
    this.changedStops = new Changes(() => ({ origin: this.pickup, destination: this.drop }));
  }

  get isOriginMismatched(): boolean {
    return this.pickup?.location?.id !== this.origin?.id;
  }

  get isDestinationMismatched(): boolean {
    return this.drop?.location?.id !== this.destination?.id;
  }

  /** Changes the machine. The stops stay, and with them the places. */
  override chooseMachine(id: string): void {
    super.chooseMachine(id);
    this.setPickup(this.pickup);
    this.setDrop(this.drop);
  }

  /** Sets the plan that awaits the machine. Without it, the plan would go on asking for a move, and a second lowboy could come. */
  serve(need: PlanNeed | null): void {
    if (need) this.serveAtDestination(need);
    else this.inboundRequirement = null;
  }

  /** Sets the stop where the machine is picked up. Its location becomes the move's origin. */
  setPickup(stop: EquipmentMovementTripStopForm | null): void {
    this.pickup = stop;
    this.origin = stop?.location ?? null;
  }

  setDrop(stop: EquipmentMovementTripStopForm | null): void {
    this.drop = stop;
    this.destination = stop?.location ?? null;
  }
}
