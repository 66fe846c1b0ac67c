import { belongsTo, hasMany, meta, number } from '@core/store/fields';
import { lightCopy } from '@data/records/record';
import { shiftStatus } from '@features/shifts/progress/shift-progress';
import { latest, sortByDate } from '@lib/dates/compare-dates';
import { type Day, dayOf } from '@lib/dates/day';
import { addMinutes } from '@lib/dates/instant';
import { countedLoads } from '@lib/hauling/tickets';
import { isCheckedIn, isWorkDone } from '@lib/hauling/work-done';
import { compact, type Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { endAtDateOf } from '@records/time-cards/total-minutes';
import { zoneOf } from '@records/zones/zone-of';
import { averageCycleMinutes } from '../cycle-times';
import type { StatusMaterialSite } from './status-driver-day';

const FOLDER = 'driver-day.status';
const INCLUDED = { sync: true } as const;

const UNDER_WAY: readonly string[] = ['upcoming', 'started', 'has-check-in'];

/** A working shift. Its tickets are loaded separately. */
export class StatusShift extends lightCopy(
  FOLDER,
  'tender-job-schedule-shift',
  [
    'cancelledAt',
    'startAt',
    'timeZoneId',
    'sellerOperationsContact',
    'sellerOperationsContactDraft',
    'sellerOperationsContactAssignedAt',
    'serviceEvents',
    'expectedTimeOfArrivals',
    'timeCards',
    'lineupTrailerClassification',
  ],
  {
    driverDaySequenceIndex: number,
    trackedPct: number,
    jobScheduleShift: belongsTo('job-schedule-shift', { ...INCLUDED, inverse: 'tenderJobScheduleShifts' }),
    truckerShiftSet: belongsTo('trucker-shift-set', { ...INCLUDED, inverse: 'tenderJobScheduleShifts' }),
    materialTransactions: hasMany('material-transaction', {
      ...INCLUDED,
      inverse: 'tenderJobScheduleShift',
    }),
  },
  { ignoreFields: ['materialTransactions'] },
) {
  get job(): StatusJob | null {
    return this.jobScheduleShift?.job ?? null;
  }

  get jobProductionPlan(): StatusPlan | null {
    return this.job?.jobProductionPlan ?? null;
  }

  get startOn(): Day | undefined {
    return this.dayOf(this.startAt);
  }

  /** The day on which the time card ends. Without a card, the planned day. */
  get endOn(): Day | undefined {
    return this.dayOf(latest(this.timeCards.map(endAtDateOf)) ?? this.jobScheduleShift?.endAt);
  }

  get isCheckedIn(): boolean {
    return isCheckedIn(this);
  }

  /** A card that has no end yet counts as ending now. */
  get timeCardEndAt(): Date | undefined {
    return this.timeCards.length === 0
      ? undefined
      : (latest(this.timeCards.map(endAtDateOf)) ?? this.use(Clock).now());
  }

  /** The tickets that count, oldest first. */
  get loads(): StatusTicket[] {
    return sortByDate(countedLoads(this.materialTransactions), 'transactionAt');
  }

  get lastMaterialTransaction(): StatusTicket | undefined {
    return this.loads.at(-1);
  }

  /** Whether the driver is seen at work on this shift. A check-in may be hours early, so it counts from the start on. */
  hasBegunAt(now: Date): boolean {
    return this.loads.length > 0 || (this.isCheckedIn && !!this.startAt && this.startAt <= now);
  }

  get isComplete(): boolean {
    return isWorkDone(this, this.loads);
  }

  /** Whether the time is between two hours before the start and the end of the work. */
  isActiveAt(now: Date): boolean {
    return !this.isComplete && UNDER_WAY.includes(shiftStatus(this, now));
  }

  /** The mean of the truck's own cycles. If there are none, that of all trucks on the plan. */
  get averageCycleTime(): number | undefined {
    return averageCycleMinutes(this.loads) ?? this.jobProductionPlan?.averageCycleTime;
  }

  /**
   * When the next ticket is due: one cycle after the last ticket, or after the start if there is none. Before the shift begins,
   * this is its start.
   */
  nextTransactionExpectedAt(now: Date): Maybe<Date> {
    if (this.timeCardEndAt) return undefined;

    return this.afterCycles(1, now) ?? (this.startAt && this.startAt > now ? this.startAt : undefined);
  }

  /** When the next load is due at its destination, half a cycle after its ticket. */
  nextUnloadExpectedAt(now: Date): Maybe<Date> {
    return this.timeCardEndAt ? undefined : this.afterCycles(0.5, now);
  }

  private afterCycles(cycles: number, now: Date): Date | undefined {
    const begun = this.isCheckedIn && this.startAt && now >= this.startAt ? this.startAt : undefined;
    const since = this.lastMaterialTransaction?.transactionAt ?? begun;

    return since && this.averageCycleTime ? addMinutes(since, this.averageCycleTime * cycles) : undefined;
  }

  private dayOf(at: Maybe<Date>): Day | undefined {
    return at ? dayOf(at, zoneOf(this)) : undefined;
  }
}

export class StatusPlannedShift extends lightCopy(
  FOLDER,
  'job-schedule-shift',
  [
    'startAt',
    'endAt',
    'expectedMaterialTransactionCount',
    'jobSite',
    'customer',
    'startSite',
    'acceptedBrokerTenderJobScheduleShift',
  ],
  {
    job: belongsTo('job', { ...INCLUDED, inverse: 'jobScheduleShifts' }),
    tenderJobScheduleShifts: hasMany('tender-job-schedule-shift', {
      ...INCLUDED,
      inverse: 'jobScheduleShift',
    }),
  },
  { ignoreFields: ['tenderJobScheduleShifts'] },
) {
  get isStartSiteMaterialSite(): boolean {
    return this.startSite?.fullModelName === 'material-site';
  }
}

export class StatusJob extends lightCopy(
  FOLDER,
  'job',
  ['materialTypes', 'materialSites'],
  {
    jobProductionPlan: belongsTo('job-production-plan', { ...INCLUDED, inverse: 'jobs' }),
    jobScheduleShifts: hasMany('job-schedule-shift', { ...INCLUDED, inverse: 'job' }),
  },
  { ignoreFields: ['jobScheduleShifts'] },
) {}

export class StatusPlan extends lightCopy(
  FOLDER,
  'job-production-plan',
  [
    'jobName',
    'jobNumber',
    'timeZoneId',
    'status',
    'isOnHold',
    'drivingMinutesPerCycle',
    'materialSiteMinutesPerCycle',
    'businessUnit',
    'jobSite',
  ],
  { jobs: hasMany('job', { ...INCLUDED, inverse: 'jobProductionPlan' }) },
  { ignoreFields: ['jobs'] },
) {
  /** The shifts that truckers have accepted. */
  get brokerShifts(): StatusShift[] {
    const planned = this.jobs.flatMap((job) => job.jobScheduleShifts);

    return compact(planned.map((shift) => shift.acceptedBrokerTenderJobScheduleShift));
  }

  /** The tickets of all the plan's trucks, as far as they are loaded. */
  get materialTransactions(): StatusTicket[] {
    return this.jobs
      .flatMap((job) => job.jobScheduleShifts)
      .flatMap((planned) => planned.tenderJobScheduleShifts)
      .flatMap((shift) => shift.loads);
  }

  get averageCycleTime(): number | undefined {
    return averageCycleMinutes(this.materialTransactions, this);
  }
}

export class StatusTicket extends lightCopy(
  FOLDER,
  'material-transaction',
  ['transactionAt', 'status', 'isVoided', 'cycleMinutes', 'materialType', 'trip'],
  {
    tenderJobScheduleShift: belongsTo('tender-job-schedule-shift', {
      ...INCLUDED,
      inverse: 'materialTransactions',
    }),
    meta: meta<{ material_type_display_name: string }>(),
  },
) {
  get materialTypeDisplayName(): Maybe<string> {
    return this.meta.material_type_display_name;
  }
}

export class StatusTrip extends lightCopy(FOLDER, 'trip', ['origin', 'destination', 'materialTransactions']) {
  get materialSite(): StatusMaterialSite | null {
    return (
      compact([this.origin, this.destination]).find((site) => site.isA('driver-day.status.material-site')) ??
      null
    );
  }
}
