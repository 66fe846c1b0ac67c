import { belongsTo, dateTime, hasMany, string } from '@core/store/fields';
import type { RecordOf } from '@core/store/record-types';
import { record } from '@data/records/record';
import { isBefore } from '@lib/dates/compare-dates';
import { dayOf } from '@lib/dates/day';
import type { Zone } from '@lib/dates/zone';
import type { Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { isCalledOff } from '@records/plans/status/is-called-off';
import { zoneOf } from '@records/zones/zone-of';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';

/** One machine that must be taken from one place to another within a time window. */
export class EquipmentMovementRequirement extends record(
  'equipment-movement-requirement',
  {
    /** The earliest pick-up, and below it the latest drop. */
    originAtMin: dateTime,
    destinationAtMax: dateTime,
    note: string,

    broker: belongsTo('broker'),
    equipment: belongsTo('equipment'),
    origin: belongsTo('equipment-movement-requirement-location'),
    destination: belongsTo('equipment-movement-requirement-location'),
    /**
     * The crew requirement that needs the machine at the destination, and below it the one that no longer needs it at the origin.
     */
    inboundRequirement: belongsTo('equipment-requirement'),
    outboundRequirement: belongsTo('equipment-requirement'),
    customerExplicit: belongsTo('customer'),
    customer: belongsTo('customer', { readOnly: true }),
    stopRequirements: hasMany('equipment-movement-stop-requirement', { inverse: 'requirement' }),
  },
  { is: ['attachable'] },
) {
  /** The branch's zone, because moves are shown on the branch's pages. */
  get timeZoneId(): Zone {
    return this.use(NavHierarchy).branchTimeZoneId;
  }

  /** The day of the pick-up. */
  get originOn(): string | undefined {
    return this.originAtMin ? dayOf(this.originAtMin, zoneOf(this)) : undefined;
  }

  /** Whether both the pick-up and the drop are on a trip. */
  get isPlaced(): boolean {
    return this.idsOf('stopRequirements').length >= 2;
  }

  get completedAt(): Maybe<Date> {
    return this.stopRequirements.find(({ stopCompletion }) => stopCompletion)?.stopCompletion?.completedAt;
  }

  /** Whether the machine has arrived. `completedAt` is also set by the pick-up, often on the afternoon before. */
  get isDropped(): boolean {
    return this.stopRequirements.some(({ kind, stopCompletion }) => kind === 'destination' && stopCompletion);
  }

  /** The plan of the lowboy that was dispatched for this move, until it has come. Load the trips of the move's stops first. */
  get orderedLowboy(): RecordOf<'job-production-plan'> | undefined {
    const plan = this.stopRequirements.map(({ stop }) => stop?.trip?.jobProductionPlan).find(Boolean);
    // A lowboy that has loaded the machine yesterday is on its way.
    const isUnderWay = !!this.completedAt && this.isAhead;
    const isToCome = plan?.startOn && plan.startOn >= this.use(NavHierarchy).today;

    return plan && !isCalledOff(plan) && !this.isDropped && (isUnderWay || isToCome) ? plan : undefined;
  }

  /**
   * Whether the machine is still to arrive. Many moves are never marked as completed, so one counts as done when its latest drop
   * has passed.
   */
  get isAhead(): boolean {
    return !this.isDropped && !isBefore(this.destinationAtMax, this.use(Clock).now());
  }
}
