import { lazy } from '@core/reactive/lazy';
import { belongsTo, dateTime, hasMany, meta, string } from '@core/store/fields';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { all } from '@core/tasks/waits';
import { saveValues } from '@data/persistence/save-values';
import { record } from '@data/records/record';
import { earliest } from '@lib/dates/compare-dates';
import { dayOf } from '@lib/dates/day';
import type { Zone } from '@lib/dates/zone';
import { sortBy } from '@lib/lists/sort-by';
import { uniq } from '@lib/lists/uniq';
import { joinPresent } from '@lib/text/join';
import { compact } from '@lib/values/presence';
import { zoneOf } from '@records/zones/zone-of';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';

type Shift = RecordOf<'tender-job-schedule-shift'>;

const SHIFTS = 'job-production-plan.tender-job-schedule-shifts';
const RELOAD_INCLUDES = [
  'stops',
  'stops.location',
  'stops.stop-requirements',
  'job-production-plan',
  SHIFTS,
  `${SHIFTS}.seller-operations-contact`,
  `${SHIFTS}.seller-operations-contact-draft`,
  `${SHIFTS}.accepted-trucker`,
  `${SHIFTS}.trailer`,
];

/** A lowboy's round of stops. It is dispatched as a small plan of its own, whose shift gives it a driver and a trailer. */
export class EquipmentMovementTrip extends record('equipment-movement-trip', {
  jobNumber: string,
  createdAt: dateTime({ readOnly: true }),
  broker: belongsTo('broker'),
  jobProductionPlan: belongsTo('job-production-plan', { inverse: 'equipmentMovementTrip' }),
  stops: hasMany('equipment-movement-stop'),
  customerCostAllocation: belongsTo('equipment-movement-trip-customer-cost-allocation', { inverse: 'trip' }),
  meta: meta<{ valid_for_dispatch: boolean }>(),
}) {
  /** "P-101, R-204 from Main Yard to Randall Road" */
  get computedTitle(): string {
    // The server may link them in another order than that of the route.
    const words = sortBy(this.stops, 'sequenceIndex').flatMap((stop, index) => [
      joinPresent(
        stop.pickupRequirements.map(({ requirement }) => requirement?.equipment?.externalEquipmentId),
        ', ',
      ),
      index === 0 ? 'from' : 'to',
      stop.location?.name,
    ]);

    return joinPresent(words, ' ');
  }

  get dropRequirements(): RecordOf<'equipment-movement-stop-requirement'>[] {
    return this.stops.flatMap((stop) => stop.dropRequirements);
  }

  get equipments(): RecordOf<'equipment'>[] {
    return uniq(compact(requirementsAt(this.stops).map(({ equipment }) => equipment)));
  }

  /** The projects of the plans that it serves. */
  get equipmentMovementTripProjects(): RecordOf<'project'>[] {
    const served = requirementsAt(this.stops).flatMap((move) => [
      move.inboundRequirement,
      move.outboundRequirement,
    ]);

    return uniq(compact(served.map((requirement) => requirement?.jobProductionPlan?.project)));
  }

  /** The start of the trip's plan; before it is dispatched, the first time that one of its stops is due, else its creation. */
  get effectiveTripDate(): Date | undefined {
    return this.jobProductionPlan?.startAt ?? this.firstDueAt ?? this.createdAt ?? undefined;
  }

  /** The day for which its machines are planned, where its plan and so the driver have another one. */
  get otherDayOfMachines(): string | undefined {
    const { jobProductionPlan, firstDueAt } = this;
    const day = jobProductionPlan && firstDueAt && dayOf(firstDueAt, zoneOf(this));

    return day && day !== this.effectiveTripStartOn ? day : undefined;
  }

  private get firstDueAt(): Date | undefined {
    return earliest(this.stops.map((stop) => stop.earliestRequirementAt));
  }

  /** The branch's, by which its pages cut the days. */
  get timeZoneId(): Zone {
    return this.use(NavHierarchy).branchTimeZoneId;
  }

  get effectiveTripStartOn(): string | undefined {
    const startAt = this.effectiveTripDate;

    return startAt && dayOf(startAt, zoneOf(this));
  }

  get acceptedTenderJobScheduleShifts(): readonly Shift[] {
    return this.jobProductionPlan?.brokerShiftsAccepted ?? [];
  }

  get shift(): Shift | undefined {
    return this.acceptedTenderJobScheduleShifts[0];
  }

  get trucker(): RecordOf<'trucker'> | null {
    return this.shift?.trucker ?? null;
  }

  get driver(): RecordOf<'user'> | null {
    return this.shift?.sellerOperationsContact ?? null;
  }

  get trailer(): RecordOf<'trailer'> | null {
    return this.shift?.trailer ?? null;
  }

  get draftDriver(): RecordOf<'user'> | null {
    return this.shift?.sellerOperationsContactDraft ?? null;
  }

  get draftTrailer(): RecordOf<'trailer'> | null {
    return this.shift?.trailerDraft ?? null;
  }

  @lazy get reloadTripTask() {
    return task(this, function* (): Flow {
      yield* this.reload({
        include: RELOAD_INCLUDES.join(','),
        meta: { 'equipment-movement-trip': 'valid_for_dispatch' },
      });
      yield* this.loadTenders();
    });
  }

  /** Makes the drafted driver and trailer the real ones. What has no draft stays as it is. */
  @lazy get confirmDraftAssignmentTask() {
    return task(this, function* (): Flow {
      yield* this.loadTenders();

      const { shift } = this;
      if (!shift) return;

      const drafted = {
        sellerOperationsContactId: shift.sellerOperationsContactDraftId ?? shift.sellerOperationsContactId,
        trailerId: shift.trailerDraftId ?? shift.trailerId,
      };

      yield* saveValues(shift, drafted, {
        include: 'seller-operations-contact,seller-operations-contact-draft,trailer,trailer-draft',
      });
    });
  }

  /** Only its tender tells whether a shift is accepted. */
  private *loadTenders(): Flow {
    yield* all((this.jobProductionPlan?.brokerShifts ?? []).map((shift) => shift.load('tender')));
  }
}

function requirementsAt(
  stops: readonly RecordOf<'equipment-movement-stop'>[],
): RecordOf<'equipment-movement-requirement'>[] {
  return compact(stops.flatMap((stop) => stop.stopRequirements.map(({ requirement }) => requirement)));
}
