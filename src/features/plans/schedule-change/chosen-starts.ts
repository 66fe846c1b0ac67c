import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import { isSameInstant } from '@lib/dates/compare-dates';
import { type Day, dayOf, daysApart } from '@lib/dates/day';
import {
  addClockSeconds,
  addDaysInZone,
  clockSecondsBetween,
  instantAt,
  timeOf,
} from '@lib/dates/time-of-day';
import type { Zone } from '@lib/dates/zone';
import type { ChangeKind } from './schedule-change-rules';

const USUAL_START = '07:00';

interface Subject {
  readonly plan: RecordOf<'job-production-plan'>;
  readonly timeKind: ChangeKind;
  readonly timeZoneId: Zone;
}

/** A plan's two starts, at the material site and at the job site: the present ones, and those that the user has chosen. */
export class ChosenStarts {
  @tracked accessor materialSiteStartAt: Date | null = null;
  @tracked accessor jobSiteStartAt: Date | null = null;
  @tracked accessor oldMaterialSiteStartAt: Date | null = null;
  @tracked accessor oldJobSiteStartAt: Date | null = null;
  @tracked accessor isKeepingOffset = true;

  constructor(private readonly subject: Subject) {}

  /** If the plan has no start at the material site, its trucks go by the job site's start, and move along with it. */
  get materialSiteOffsetSeconds(): number {
    return this.oldMaterialSiteStartAt
      ? this.offsetBetween(this.oldMaterialSiteStartAt, this.materialSiteStartAt)
      : this.jobSiteOffsetSeconds;
  }

  get jobSiteOffsetSeconds(): number {
    return this.offsetBetween(this.oldJobSiteStartAt, this.jobSiteStartAt);
  }

  /** The start that the dialog proposes for a plan without a start time. */
  get initializedMaterialSiteStartAt(): Date | null {
    const { plan, timeZoneId } = this.subject;
    const usual = plan.startOn ? instantAt(plan.startOn, USUAL_START, timeZoneId) : null;

    return plan.calculatedMaterialSiteStartAt ?? this.jobSiteStartAt ?? usual;
  }

  takeOldTimes(): void {
    const { startTime, startAt, jobSiteStartAt } = this.subject.plan;

    this.oldMaterialSiteStartAt = startTime ? (startAt ?? null) : null;
    this.oldJobSiteStartAt = jobSiteStartAt ?? null;
  }

  /**
   * Takes the starts to which a colleague has moved the plan meanwhile. What the user has left alone follows. For example, the user
   * types 5 AM while a colleague puts the plan off until Friday: it starts on Friday at 5 AM.
   */
  catchUp(): void {
    const { oldMaterialSiteStartAt, oldJobSiteStartAt } = this;
    this.takeOldTimes();

    this.materialSiteStartAt = this.movedAlong(
      this.materialSiteStartAt,
      oldMaterialSiteStartAt,
      this.oldMaterialSiteStartAt,
    );
    this.jobSiteStartAt = this.movedAlong(this.jobSiteStartAt, oldJobSiteStartAt, this.oldJobSiteStartAt);
  }

  /** Keeps the start that this kind of change moves, and resets the other one to the plan's. */
  restoreFor(kind: ChangeKind): void {
    if (kind === 'job_site') this.jobSiteStartAt ??= this.materialSiteStartAt;
    else this.jobSiteStartAt = this.oldJobSiteStartAt;

    if (kind !== 'material_site') this.materialSiteStartAt = this.oldMaterialSiteStartAt;
  }

  readonly setMaterialSiteStartAt = (at: Date): void => {
    const { materialSiteStartAt: before, jobSiteStartAt } = this;
    const { timeKind, timeZoneId } = this.subject;

    if (before && jobSiteStartAt && timeKind === 'both' && this.isKeepingOffset) {
      this.jobSiteStartAt = addClockSeconds(jobSiteStartAt, this.offsetBetween(before, at), timeZoneId);
    } else if (before && timeOf(before, timeZoneId) === timeOf(at, timeZoneId)) {
      // The user has picked another day. A typed time may fall after midnight, and then the job site keeps its day.
      this.updateMaterialSiteStartOn(dayOf(at, timeZoneId));
    }
    this.materialSiteStartAt = at;
  };

  /**
   * Takes the proposed start at the material site. If somebody has typed a job-site start, that one stays, because the trucks
   * leave early enough for it.
   */
  propose(at: Date): void {
    this.isKeepingOffset = !this.subject.plan.explicitJobSiteStartTime;

    if (this.isKeepingOffset) this.setMaterialSiteStartAt(at);
    else this.materialSiteStartAt = at;
  }

  /** Returns the chosen start after a colleague has moved the plan from the `old` start to the `present` one. */
  private movedAlong(chosen: Date | null, old: Date | null, present: Date | null): Date | null {
    if (!chosen || !old || !present) return chosen;
    if (isSameInstant(chosen, old)) return present;

    const zone = this.subject.timeZoneId;
    const oldDay = dayOf(old, zone);
    if (dayOf(chosen, zone) !== oldDay) return chosen;

    return addDaysInZone(chosen, daysApart(oldDay, dayOf(present, zone)), zone);
  }

  /** Counts by the clock: from 7 AM to 7 AM the next day are 24 hours, also when the clocks change that night. */
  private offsetBetween(old: Date | null, chosen: Date | null): number {
    return old && chosen ? Math.round(clockSecondsBetween(old, chosen, this.subject.timeZoneId)) : 0;
  }

  /** Moves both starts to another day. Each keeps its time of day. */
  private updateMaterialSiteStartOn(day: Day): void {
    const { materialSiteStartAt, jobSiteStartAt } = this;
    const { timeKind, timeZoneId: zone } = this.subject;
    if (!materialSiteStartAt) return;

    const days = daysApart(dayOf(materialSiteStartAt, zone), day);

    this.materialSiteStartAt = addDaysInZone(materialSiteStartAt, days, zone);
    if (jobSiteStartAt && timeKind !== 'material_site') {
      this.jobSiteStartAt = addDaysInZone(jobSiteStartAt, days, zone);
    }
  }
}
