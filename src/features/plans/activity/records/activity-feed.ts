import { meta } from '@core/store/fields';
import { lightCopy, record } from '@data/records/record';
import { wholeMinutesBetween } from '@lib/dates/instant';
import type { Maybe } from '@lib/values/presence';
import type { BroadcastRecipient } from '@records/plans/messages/broadcast-recipient';
import type { VersionChange } from '../version-change';

const FEED = 'job-production-plan.show.activity-feed';

/** The parts of a plan whose edits the feed lists. Queries must name this meta key. */
export class HasVersionChanges extends record(
  'has-version-changes',
  { meta: meta<{ version_changes: readonly VersionChange[] }>() },
  { abstract: true },
) {
  get versionChanges() {
    return this.meta.version_changes;
  }
}

const versioned = { is: ['has-version-changes'] } as const;

export class FeedPlan extends lightCopy(
  FEED,
  'job-production-plan',
  ['timeZoneId', 'jobProductionPlanBroadcastMessages', 'incidents'],
  {
    meta: meta<{
      default_job_production_plan_broadcast_message_recipients: readonly BroadcastRecipient[];
    }>(),
  },
  versioned,
) {
  get defaultBroadcastMessageRecipients(): readonly BroadcastRecipient[] {
    return this.meta.default_job_production_plan_broadcast_message_recipients ?? [];
  }

  get userCreatedIncidents(): FeedIncident[] {
    return this.incidents.filter((incident) => !incident.createdByBot);
  }
}

export class FeedShift extends lightCopy(FEED, 'job-schedule-shift', ['startAt'], {}, versioned) {}

export class FeedSegment extends lightCopy(
  FEED,
  'job-production-plan-segment',
  ['description'],
  {},
  versioned,
) {}

export class FeedMaterial extends lightCopy(
  FEED,
  'job-production-plan-material-type',
  ['quantity', 'displayName'],
  {},
  versioned,
) {}

export class FeedBroadcastMessage extends lightCopy(FEED, 'job-production-plan-broadcast-message', [
  'userIds',
  'message',
  'isHidden',
  'createdAt',
  'createdBy',
  'jobProductionPlan',
]) {}

export class FeedUser extends lightCopy(FEED, 'user', ['name']) {}

export class FeedIncident extends lightCopy(FEED, 'incident', [
  'status',
  'startAt',
  'endAt',
  'createdByBot',
  'kind',
  'createdAt',
  'assignee',
  'jobProductionPlan',
]) {
  get durationMinutesBetweenStartAndEnd(): number {
    return this.startAt && this.endAt ? wholeMinutesBetween(this.startAt, this.endAt) : 0;
  }

  get durationMinutes(): Maybe<number> {
    return this.durationMinutesBetweenStartAndEnd;
  }
}

const incidentKind = { extends: FeedIncident };

export class FeedAdministrativeIncident extends lightCopy(
  FEED,
  'administrative-incident',
  [],
  {},
  incidentKind,
) {}

export class FeedEfficiencyIncident extends lightCopy(FEED, 'efficiency-incident', [], {}, incidentKind) {}

export class FeedSafetyIncident extends lightCopy(FEED, 'safety-incident', [], {}, incidentKind) {}

export class FeedLiabilityIncident extends lightCopy(
  FEED,
  'liability-incident',
  ['netImpactMinutes', 'netImpactDollars'],
  {},
  incidentKind,
) {}

export class FeedProductionIncident extends lightCopy(
  FEED,
  'production-incident',
  ['netImpactMinutes'],
  {},
  incidentKind,
) {
  override get durationMinutes(): Maybe<number> {
    return this.durationMinutesBetweenStartAndEnd || this.netImpactMinutes;
  }
}
