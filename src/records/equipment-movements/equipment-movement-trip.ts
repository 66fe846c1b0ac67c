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

/**
 * A lowboy's tour to several stops. It is dispatched with a small plan of its own, whose shift has the driver and the trailer.
 */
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
    // The server may return the machines in another order than the stops.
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

  /** The job number that all of its movements deliver to, if they agree. */
  get computedJobNumber(): string | undefined {
    const numbers = uniq(
      requirementsAt(this.stopsWithLocation).map(
        ({ inboundRequirement }) => inboundRequirement?.jobProductionPlan?.jobNumber || undefined,
      ),
    );

    return numbers.length === 1 ? numbers[0] : undefined;
  }

  get stopsWithLocation(): RecordOf<'equipment-movement-stop'>[] {
    return this.stops.filter((stop) => stop.location);
  }

  get dropRequirements(): RecordOf<'equipment-movement-stop-requirement'>[] {
    return this.stops.flatMap((stop) => stop.dropRequirements);
  }

  get equipments(): RecordOf<'equipment'>[] {
    return uniq(compact(requirementsAt(this.stops).map(({ equipment }) => equipment)));
  }

  /** The projects of the plans for which the trip moves machines. */
  get equipmentMovementTripProjects(): RecordOf<'project'>[] {
    const served = requirementsAt(this.stops).flatMap((move) => [
      move.inboundRequirement,
      move.outboundRequirement,
    ]);

    return uniq(compact(served.map((requirement) => requirement?.jobProductionPlan?.project)));
  }

  /**
   * The start of the trip's own plan. Before the trip is dispatched, this is the earliest time for its stops, or else when it was
   * created.
   */
  get effectiveTripDate(): Date | undefined {
    return this.jobProductionPlan?.startAt ?? this.firstDueAt ?? this.createdAt ?? undefined;
  }

  /** The day on which the machines should be moved, if the trip was dispatched for another day. */
  get otherDayOfMachines(): string | undefined {
    const { jobProductionPlan, firstDueAt } = this;
    const day = jobProductionPlan && firstDueAt && dayOf(firstDueAt, zoneOf(this));

    return day && day !== this.effectiveTripStartOn ? day : undefined;
  }

  private get firstDueAt(): Date | undefined {
    return earliest(this.stops.map((stop) => stop.earliestRequirementAt));
  }

  /** The branch's zone, because trips are shown on the branch's pages. */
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

  /**
   * Assigns the driver and the trailer that were drafted. If only one of them was drafted, the other stays. The draft ends, because
   * it would otherwise count as a new proposal once the driver has refused.
   */
  @lazy get confirmDraftAssignmentTask() {
    return task(this, function* (): Flow {
      yield* this.loadTenders();

      const { shift } = this;
      if (!shift) return;

      const { sellerOperationsContactDraftId: driverId, trailerDraftId: trailerId } = shift;
      const confirmed = {
        ...(driverId && { sellerOperationsContactId: driverId, sellerOperationsContactDraftId: null }),
        ...(trailerId && { trailerId, trailerDraftId: null }),
      };

      yield* saveValues(shift, confirmed, {
        include: 'seller-operations-contact,seller-operations-contact-draft,trailer,trailer-draft',
      });
    });
  }

  /** Loads the tenders, because only a shift's tender says whether the shift was accepted. */
  private *loadTenders(): Flow {
    yield* all((this.jobProductionPlan?.brokerShifts ?? []).map((shift) => shift.load('tender')));
  }
}

function requirementsAt(
  stops: readonly RecordOf<'equipment-movement-stop'>[],
): RecordOf<'equipment-movement-requirement'>[] {
  return compact(stops.flatMap((stop) => stop.stopRequirements.map(({ requirement }) => requirement)));
}
