import { type ErrorObject, errorObjectsOf, refusal } from '@core/errors/server-error';
import { tracked } from '@core/reactive/tracked';
import type { App } from '@core/services/app';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { isSameInstant } from '@lib/dates/compare-dates';
import { addDays, dayOf, daysApart } from '@lib/dates/day';
import { MINUTES_PER_DAY, wholeMinutesBetween } from '@lib/dates/instant';
import { addDaysInZone, instantAt, timeOf } from '@lib/dates/time-of-day';
import type { Zone } from '@lib/dates/zone';
import type { Maybe } from '@lib/values/presence';
import { tellOfWorkedHours, VACANT, whyHolderStays } from '@records/crews/holder-change';
import { zoneOf } from '@records/zones/zone-of';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { type Requirement, resourceRequirementIncludes, type ResourceType } from './plan-crew';

export type RequirementValues = Pick<
  Requirement,
  | 'jobProductionPlanId'
  | 'resourceClassificationId'
  | 'resourceId'
  | 'craftClassId'
  | 'projectCostClassificationId'
  | 'note'
  | 'mobilizationMethod'
  | 'isValidatingOverlapping'
  | 'startAt'
  | 'endAt'
>;

/** Stages the edits of one requirement, or of a new one. A field that was not staged keeps the requirement's value. */
export class CrewRequirementForm {
  @tracked accessor requirement: Requirement | null;
  @tracked accessor serverErrors: readonly ErrorObject[] = [];
  @tracked accessor isShowingErrors = false;
  @tracked private accessor staged: Partial<RequirementValues> = {};

  readonly resourceType: ResourceType;

  /** The requirement's start that the user saw before choosing other times. */
  private shownStartAt: Maybe<Date>;

  /** `shownHolderId` is the person whom the user wants to replace, if a page has shown another one than this requirement has. */
  constructor(
    readonly app: App,
    subject: Requirement | ResourceType,
    private shownHolderId?: Maybe<string>,
  ) {
    this.requirement = typeof subject === 'string' ? null : subject;
    this.resourceType = typeof subject === 'string' ? subject : subject.crewType;
    if (shownHolderId === undefined) this.shownHolderId = this.requirement?.resourceId;
  }

  /** Returns the requirement only once it is saved. After a refusal the values stay staged, and the record is as it was. */
  readonly saveTask = task(this, { policy: 'enqueue' }, function* ({ throwErrors = false } = {}): Flow<
    Requirement | undefined
  > {
    this.serverErrors = [];
    this.isShowingErrors = !this.isValid;
    if (!this.isValid) return undefined;

    const { resourceType } = this;
    const record = this.requirement ?? this.app.use(Store).create(`${resourceType}-requirement`);

    try {
      if (!record.isNew) yield* this.followPlan(record);
      const { staged } = this;
      if (!record.isNew && staged.resourceId !== undefined)
        yield* this.checkHolder(record, staged.resourceId);
      // Sends only what the user has changed. The record's other values may be old.
      const options = { include: resourceRequirementIncludes[resourceType] };
      const values = staged.resourceId === null && record.isAssigned ? { ...VACANT, ...staged } : staged;
      this.requirement = yield* saveValues(record, values, options);
      if (this.staged === staged) this.staged = {};
    } catch (failure) {
      this.serverErrors = errorObjectsOf(failure);
      if (throwErrors) throw failure;
      return undefined;
    }

    return record;
  });

  get isValid(): boolean {
    return Boolean(this.valueOfAttr('jobProductionPlanId') && this.valueOfAttr('resourceClassificationId'));
  }

  get isChanged(): boolean {
    return Object.keys(this.staged).length > 0;
  }

  /**
   * The start that applies: the requirement's own, or else the plan's. If the user has removed the own start, it is unknown
   * until the save.
   */
  get startAt(): Maybe<Date> {
    return (
      this.valueOfAttr('startAt') ?? (this.requirement?.startAt ? null : this.requirement?.startAtEffective)
    );
  }

  get endAt(): Maybe<Date> {
    return this.valueOfAttr('endAt') ?? (this.requirement?.endAt ? null : this.requirement?.endAtEffective);
  }

  get hasOwnTimings(): boolean {
    return Boolean(this.valueOfAttr('startAt') ?? this.valueOfAttr('endAt'));
  }

  valueOfAttr<Name extends keyof RequirementValues>(name: Name): RequirementValues[Name] | undefined {
    const values: Partial<RequirementValues> | null = name in this.staged ? this.staged : this.requirement;

    return values?.[name];
  }

  stage(values: Partial<RequirementValues>): this {
    this.staged = { ...this.staged, ...values };
    return this;
  }

  /** Moves the start. The end keeps its time of day, and stays within 24 hours of the start. */
  setStartAt(startAt: Date): this {
    const { endAt } = this;
    const followsPlan = !this.valueOfAttr('endAt');

    this.stageTimes({ startAt });
    if (!endAt || (followsPlan && isWithinDay(startAt, endAt))) return this;

    return this.setEndAt(endAt);
  }

  /** Sets the end. A requirement has both times of its own or neither, so this also sets the start. */
  setEndAt(endAt: Maybe<Date>): this {
    const { startAt } = this;
    const end = endAt ?? this.requirement?.endAtEffective;
    if (!startAt || !end) return this.stage({ endAt: end });

    return this.stageTimes({ startAt, endAt: endWithinDay(startAt, end, this.timeZoneId) });
  }

  /** Goes back to the plan's times. */
  resetTimings(): this {
    return this.stage({ startAt: null, endAt: null });
  }

  private stageTimes(times: Partial<Pick<RequirementValues, 'startAt' | 'endAt'>>): this {
    if (!this.staged.startAt) this.shownStartAt = this.requirement?.startAtEffective;

    return this.stage(times);
  }

  /**
   * Moves the chosen times to the plan's new day if a colleague has moved the plan since. If the user has chosen only an end, the start is
   * the new one.
   */
  private *followPlan(requirement: Requirement): Flow {
    const { shownStartAt, timeZoneId } = this;
    if (!this.staged.startAt || !shownStartAt) return;

    yield* requirement.reload();
    const { startAtEffective: newStartAt } = requirement;
    const { startAt, endAt } = this.staged;
    if (!startAt || !newStartAt || isSameInstant(newStartAt, shownStartAt)) return;
    // An earlier try has saved the chosen start, and its response was lost.
    if (isSameInstant(newStartAt, startAt)) return;

    const days = daysApart(dayOf(shownStartAt, timeZoneId), dayOf(newStartAt, timeZoneId));
    this.shownStartAt = newStartAt;
    this.stage({
      startAt: isSameInstant(startAt, shownStartAt) ? newStartAt : addDaysInZone(startAt, days, timeZoneId),
    });
    if (endAt) this.setEndAt(endAt);
  }

  /** Fails if a colleague has filled the requirement meanwhile. If the user then saves again, that person is replaced. */
  private *checkHolder(requirement: Requirement, wantedId: Maybe<string>): Flow {
    const change = yield* whyHolderStays(requirement, wantedId, this.shownHolderId);
    this.shownHolderId = requirement.resourceId;
    if (change) throw refusal(`The position is now ${change}.`);
    tellOfWorkedHours(requirement, wantedId);
  }

  private get timeZoneId(): Zone {
    return zoneOf(this.requirement ?? this.app.use(NavHierarchy));
  }
}

function isWithinDay(start: Date, end: Date): boolean {
  return start <= end && wholeMinutesBetween(start, end) < MINUTES_PER_DAY;
}

/** Returns the first time after the start that has the end's time of day. A requirement never lasts 24 hours. */
function endWithinDay(start: Date, end: Date, zone: Zone): Date {
  const [day, time] = [dayOf(start, zone), timeOf(end, zone)];
  const sameDay = instantAt(day, time, zone);

  return sameDay < start ? instantAt(addDays(day, 1), time, zone) : sameDay;
}
