import { assign } from '@core/reactive/assign';
import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { settled } from '@core/tasks/waits';
import { ViewState } from '@core/views/view-state';
import type { BaseModel } from '@data/records/base-model';
import { Store } from '@data/store/store';
import type { Day } from '@lib/dates/day';
import { startOfMinute } from '@lib/dates/instant';
import { instantAt, isValidTime } from '@lib/dates/time-of-day';
import { onDayOfWork } from '@lib/dates/time-ranges';
import { compact, type Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { gradedIncident } from '@records/incidents/graded-incident';
import { pricedIncident, timedIncident } from '@records/incidents/incident-impact';
import { IncidentMetadata } from '@records/incidents/incident-metadata';
import { isIncidentType } from '@records/incidents/incident-types';
import { expectedStartAt } from '@records/plans/plan-start';
import { zoneOf, type Placed } from '@records/zones/zone-of';

type Incident = RecordOf<'incident'>;

const PLAN = 'job-production-plan';
const SHIFT = 'tender-job-schedule-shift';

/** A plan, shift, site or organization, or any light copy of one. */
export type IncidentSubject = BaseModel &
  Placed & {
    readonly startAt?: Maybe<Date>;
    readonly startOn?: Maybe<Day>;
    readonly startTime?: Maybe<string>;
    readonly calculatedMaterialSiteStartAt?: Maybe<Date>;
  };

export interface NewIncidentOptions {
  subject: IncidentSubject;
  /** The record type, such as "safety-incident". */
  type: string;
  /**
   * The first values of the form, such as a kind, a shift of the plan, or the time range that the user has selected on a chart.
   */
  initial?: Partial<
    Pick<Incident, 'kind' | 'tenderJobScheduleShiftId' | 'startAt' | 'endAt' | 'description' | 'assigneeId'>
  >;
  /** An incident of a wrong type. The new one replaces it. */
  replaced?: Incident;
}

/**
 * Creates the record for the form of a new incident, and another one for each type. Drops it if the user leaves without saving.
 */
export class IncidentFormHost extends ViewState<NewIncidentOptions> {
  /** Undefined while the types load. Null if the server does not offer the type. */
  @tracked accessor model: Incident | null | undefined;

  private readonly modelTask = task(this, { policy: 'restartable' }, function* (): Flow {
    const metadata = this.use(IncidentMetadata);
    yield* settled(metadata.load());

    const { subject, type, initial, replaced } = this.props;
    const earlier = this.model;
    const incident: Incident | null =
      isIncidentType(type) && metadata.incidentTypes.includes(type) ? this.use(Store).create(type) : null;

    if (incident) {
      incident.pointAt('subject', subject);
      if (subject.recordSchema.resource === PLAN) incident.jobProductionPlanId = subject.id;

      incident.startAt = startOfIncident(subject, this.use(Clock).now());
      const entered = earlier?.isNew && earlier.subjectId === subject.id ? earlier : undefined;
      if (!entered) assign(incident, { ...initial });
      // Copies from both. The record of an earlier type may lack fields that the replaced incident has.
      for (const source of compact([replaced, entered])) copyEntries(source, incident);
    }

    this.model = incident;
    discard(earlier);
  });

  override setUp(): void {
    this.watch(
      () => [this.props.type, this.props.subject.modelName, this.props.subject.id],
      () => this.modelTask.start(),
    );
    this.onDestroy(() => discard(this.model));
  }
}

/** Copies the values that stay true when the user chooses another type. */
function copyEntries(from: Incident, to: Incident): void {
  const { status, headline, description, startAt, endAt } = from;
  assign(to, { status, headline, description, startAt, endAt });

  const { assigneeId, tenderJobScheduleShiftId, equipmentId } = from;
  assign(to, { assigneeId, tenderJobScheduleShiftId, equipmentId });

  const [graded, gradedTarget] = [gradedIncident(from), gradedIncident(to)];
  if (graded && gradedTarget) {
    const natures = graded.natures.filter((nature) => gradedTarget.validNatures?.includes(nature));
    assign(gradedTarget, { severity: graded.severity, natures });
  }

  const [timed, timedTarget] = [timedIncident(from), timedIncident(to)];
  if (timed && timedTarget) timedTarget.netImpactMinutes = timed.netImpactMinutes;

  const [priced, pricedTarget] = [pricedIncident(from), pricedIncident(to)];
  if (priced && pricedTarget) pricedTarget.netImpactDollars = priced.netImpactDollars;
}

function discard(incident: Maybe<Incident>): void {
  if (incident?.isNew && !incident.isSaving) incident.rollback();
}

/** Returns the start to propose: a plan's start, this time of day on a shift's day, or now. */
function startOfIncident(subject: IncidentSubject, now: Date): Date {
  const { startAt, startOn } = subject;
  const type = subject.recordSchema.resource;
  const minute = startOfMinute(now);
  const zone = zoneOf(subject);

  if (type === PLAN && startOn) return instantAt(startOn, startTimeOf(subject) ?? '00:00', zone);

  return onDayOfWork(minute, type === SHIFT ? startAt : null, zone);
}

/** Returns when the work of a plan or a shift begins. An incident usually happens after that. */
export function startOfWork(subject: IncidentSubject): Maybe<Date> {
  const { startAt, startOn, calculatedMaterialSiteStartAt } = subject;
  const type = subject.recordSchema.resource;
  if (type !== PLAN) return type === SHIFT ? startAt : null;

  const [startTime, timeZoneId] = [startTimeOf(subject), zoneOf(subject)];
  return expectedStartAt({ startOn, startTime, calculatedMaterialSiteStartAt, timeZoneId });
}

function startTimeOf({ startTime }: IncidentSubject): Maybe<string> {
  return isValidTime(startTime) ? startTime : null;
}
