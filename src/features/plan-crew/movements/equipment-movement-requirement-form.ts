import { tracked } from '@core/reactive/tracked';
import type { App } from '@core/services/app';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { failuresOf } from '@core/tasks/waits';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { orIfFailed } from '@data/loading/or-if-refused';
import { saveValues } from '@data/persistence/save-values';
import { trySave } from '@data/persistence/try-save';
import { changedValues } from '@data/records/changed-values';
import { Store } from '@data/store/store';
import { tellOfOrderedLowboy } from '@features/plans/machine-moves/ordered-lowboy';
import type { Uploads } from '@features/record-controls/attachments/uploads';
import { earliest, isSameInstant } from '@lib/dates/compare-dates';
import { addHours } from '@lib/dates/instant';
import { timeOf } from '@lib/dates/time-of-day';
import type { Zone } from '@lib/dates/zone';
import { compact, type Maybe } from '@lib/values/presence';

export type Movement = RecordOf<'equipment-movement-requirement'>;
export type MovementLocation = RecordOf<'equipment-movement-requirement-location'>;
export type PlanNeed = RecordOf<'equipment-requirement'>;

const USUAL_MOVE_HOURS = 5;

// oxfmt-ignore
const INCLUDES = [
  'broker', 'equipment', 'origin', 'destination', 'stop-requirements', 'customer-explicit',
  'inbound-requirement.inbound-movement-requirement', 'inbound-requirement.outbound-movement-requirement',
  'outbound-requirement.inbound-movement-requirement', 'outbound-requirement.outbound-movement-requirement',
];

type Values = Pick<
  Movement,
  | 'equipmentId'
  | 'origin'
  | 'destination'
  | 'originAtMin'
  | 'destinationAtMax'
  | 'inboundRequirement'
  | 'outboundRequirement'
  | 'customerExplicitId'
  | 'note'
>;

/** What a lowboy's driver was told. */
const HAUL = ['equipmentId', 'origin', 'destination', 'originAtMin', 'destinationAtMax'] as const;

export interface MovementSource {
  brokerId: string;
  /** The movement to edit. Load it with its places and the plan requirements that it serves. */
  movement?: Movement;
  /** The values with which a new movement begins. */
  initial?: Partial<Values>;
  /** Replaces the machine of the edited movement. */
  machineId?: string;
  /** Further machines. Each gets a new movement with the same values. */
  equipmentIds?: readonly string[];
}

/** Returns the values of a movement that brings a plan's machine, in the hours before its start. */
export function inboundValues(need: PlanNeed): Partial<Values> {
  const { resourceId: equipmentId, expectedStartAt: start } = need;

  return {
    equipmentId,
    inboundRequirement: need,
    originAtMin: start && addHours(start, -USUAL_MOVE_HOURS),
    destinationAtMax: start,
  };
}

/** Returns the values of a movement that takes a plan's machine away, in the hours after its end. */
export function outboundValues(need: PlanNeed): Partial<Values> {
  const { resourceId: equipmentId, endAtEffective: end } = need;

  return {
    equipmentId,
    outboundRequirement: need,
    originAtMin: end,
    destinationAtMax: end && addHours(end, USUAL_MOVE_HOURS),
  };
}

/** Whether a machine is due in the evening after its work. If it is due on another day after all, "7" is in the morning. */
export function isDueAfterWork(
  move: Pick<Values, 'inboundRequirement' | 'outboundRequirement' | 'destinationAtMax'>,
  zone: Zone,
): boolean {
  const { inboundRequirement, outboundRequirement, destinationAtMax: at } = move;
  return !!outboundRequirement && !inboundRequirement && !!at && timeOf(at, zone) >= '17:00';
}

/** Edits a movement, or makes one for each machine. This is no draft, because some forms need several of these at once. */
export class EquipmentMovementRequirementForm {
  @tracked accessor equipmentIds: readonly string[];
  @tracked accessor origin: MovementLocation | null;
  @tracked accessor destination: MovementLocation | null;
  @tracked accessor originAtMin: Maybe<Date>;
  @tracked accessor destinationAtMax: Maybe<Date>;
  @tracked accessor inboundRequirement: PlanNeed | null;
  @tracked accessor outboundRequirement: PlanNeed | null;
  @tracked accessor customerExplicitId: string | null;
  @tracked accessor note: Maybe<string>;

  readonly isNew: boolean;
  readonly brokerId: string;

  readonly validations: Validations = validations(this, () => this.rules);

  protected readonly edited: Movement | undefined;

  /** If true, the user is changing the lowboy's trip itself, so nobody has to tell them to. */
  protected readonly isPartOfTripForm: boolean = false;

  /** The requirement that the move served before the user picked a plan as its destination. */
  private replacedRequirement: { of: PlanNeed | null } | undefined;

  /** The pickup that a new move begins with. */
  private readonly firstPickupAt: Maybe<Date>;

  /**
   * The pickup that was proposed last. It is earlier than the first one if the plan that the user has picked starts too soon after
   * that. It is never later, because the machine may come on the day before. A time that the user has typed stays.
   */
  private proposedPickupAt: Maybe<Date>;

  /**
   * The values of each movement after its last save. Only what differs from these is sent. Otherwise, a plan that the movement
   * serves, but that was not loaded yet, would lose it.
   */
  private readonly storedValues = new Map<Movement, Values>();

  /** The movements that were created, by equipment id. A second try changes these, and creates only the missing ones. */
  private readonly created = new Map<string, Movement>();

  constructor(
    private readonly app: App,
    { brokerId, movement, initial, machineId, equipmentIds = [] }: MovementSource,
  ) {
    const from = movement ?? initial ?? {};

    this.brokerId = brokerId;
    this.edited = movement;
    this.isNew = !movement;
    this.equipmentIds = [...new Set(compact([...(movement ? [] : equipmentIds), from.equipmentId]))];
    this.origin = from.origin ?? null;
    this.destination = from.destination ?? null;
    this.originAtMin = from.originAtMin;
    this.destinationAtMax = from.destinationAtMax;
    this.inboundRequirement = from.inboundRequirement ?? null;
    this.outboundRequirement = from.outboundRequirement ?? null;
    this.customerExplicitId = from.customerExplicitId ?? null;
    this.note = from.note;
    if (movement) this.storedValues.set(movement, this.valuesFor(movement.equipmentId ?? ''));
    // A machine that leaves another plan cannot leave earlier.
    else if (!this.outboundRequirement) this.firstPickupAt = this.proposedPickupAt = this.originAtMin;

    if (machineId) this.chooseMachine(machineId);
  }

  get hasChanges(): boolean {
    const [equipmentId = ''] = this.equipmentIds;
    const { saved } = this;

    return !saved || Object.keys(this.changesTo(saved, equipmentId)).length > 0;
  }

  /** The movement of the first machine, once it has been saved. */
  get saved(): Movement | undefined {
    return this.edited ?? this.created.get(this.equipmentIds[0] ?? '');
  }

  protected get rules() {
    return {
      equipmentIds: validates.inline(() => this.equipmentIds.length > 0 || 'Choose the equipment to move.'),
      origin: validates.presence(),
      destination: validates.presence(),
      originAtMin: validates.presence(),
      destinationAtMax: [
        validates.presence(),
        validates.inline(
          () =>
            !this.originAtMin ||
            !this.destinationAtMax ||
            this.destinationAtMax > this.originAtMin ||
            'The drop must be after the pickup.',
        ),
      ],
    };
  }

  /** Changes the machine. The user must choose where it is picked up, unless the plan that the move leaves has this machine now. */
  chooseMachine(id: string): void {
    const isOther = this.equipmentIds.length > 0 && !this.equipmentIds.includes(id);
    if (isOther && this.outboundRequirement?.resourceId !== id) this.origin = null;
    // The plan that the user has picked awaits the former machine. If this move stood for it, nobody would bring that machine.
    if (isOther && this.replacedRequirement && this.inboundRequirement?.resourceId !== id)
      this.setDestination(null);
    this.equipmentIds = [id];
  }

  /** Makes this the movement that brings the machine to a plan that needs it. */
  serveAtDestination(need: PlanNeed): void {
    this.replacedRequirement ??= { of: this.inboundRequirement };
    this.inboundRequirement = need;

    const start = need.expectedStartAt;
    this.destinationAtMax = start;
    if (start && isSameInstant(this.originAtMin, this.proposedPickupAt))
      this.originAtMin = this.proposedPickupAt = earliest([
        this.firstPickupAt,
        addHours(start, -USUAL_MOVE_HOURS),
      ]);
  }

  /** Changes the destination. If the user had picked a plan before, the movement no longer serves that plan. */
  setDestination(destination: MovementLocation | null): void {
    this.destination = destination;
    if (this.replacedRequirement) this.inboundRequirement = this.replacedRequirement.of;
    this.replacedRequirement = undefined;
  }

  /** Saves a movement for each machine. Only the first one gets the files. */
  *save(uploads?: Uploads): Flow<Movement[]> {
    const failures: unknown[] = [];
    const saved: Movement[] = [];

    for (const equipmentId of this.equipmentIds) {
      const movement = this.edited ?? this.created.get(equipmentId) ?? this.blank();
      const values = movement.isNew ? this.valuesFor(equipmentId) : this.changesTo(movement, equipmentId);
      const saving = saveValues(movement, values, { include: INCLUDES });

      const refusals = yield* failuresOf([saving]);
      failures.push(...refusals);
      if (refusals.length > 0) continue;

      const formerPlace = this.storedValues.get(movement)?.destination;
      this.storedValues.set(movement, this.valuesFor(equipmentId));
      this.created.set(equipmentId, movement);
      saved.push(movement);
      if (!this.isPartOfTripForm && HAUL.some((name) => name in values)) yield* tellOfOrderedLowboy(movement);
      if (formerPlace && 'destination' in values) yield* changeWayBack(movement, formerPlace);
    }

    if (failures.length > 0) throw failures[0];
    if (saved[0] && uploads) yield* uploads.attachTo(saved[0]);

    return saved;
  }

  private blank(): Movement {
    return this.app.use(Store).create('equipment-movement-requirement', { brokerId: this.brokerId });
  }

  private changesTo(movement: Movement, equipmentId: string): Partial<Values> {
    const values = this.valuesFor(equipmentId);
    const stored = this.storedValues.get(movement);
    const entered: Partial<Values> = stored ? changedValues(stored, values) : values;

    return changedValues(movement, entered);
  }

  private valuesFor(equipmentId: string): Values {
    const {
      origin,
      destination,
      originAtMin,
      destinationAtMax,
      inboundRequirement,
      outboundRequirement,
      customerExplicitId,
      note,
    } = this;

    return {
      equipmentId,
      origin,
      destination,
      originAtMin,
      destinationAtMax,
      inboundRequirement,
      outboundRequirement,
      customerExplicitId,
      note,
    };
  }
}

/** Call after a move has got another destination. The machine is then fetched from there. */
function* changeWayBack(move: Movement, formerPlace: Values['destination']): Flow {
  const planned = move.inboundRequirement?.outboundMovementRequirement;
  const include = 'origin,stop-requirements.stop.stop-completion';
  const back = planned && (yield* orIfFailed(planned.reload({ include }), undefined));
  if (!back?.isAhead || back.equipmentId !== move.equipmentId || back.origin !== formerPlace) return;

  if (yield* trySave(back, { origin: move.destination })) yield* tellOfOrderedLowboy(back);
}
