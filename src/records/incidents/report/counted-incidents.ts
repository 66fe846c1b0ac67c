import { belongsTo, boolean } from '@core/store/fields';
import type { RecordOf } from '@core/store/record-types';
import { lightCopy } from '@data/records/record';
import { type Day, dayOf } from '@lib/dates/day';
import { wholeMinutesBetween } from '@lib/dates/instant';
import { zoneOf } from '@records/zones/zone-of';

/** An incident with only the fields that are needed to count it. */
export class CountedIncident extends lightCopy(
  'incident.summary',
  'incident',
  ['status', 'kind', 'startAt', 'endAt', 'timeZoneId', 'createdByBot', 'headline'],
  { tenderJobScheduleShift: belongsTo('tender-job-schedule-shift', { sync: true }) },
) {
  get trucker(): RecordOf<'incident.summary.trucker'> | null {
    return this.tenderJobScheduleShift?.acceptedTrucker ?? null;
  }

  get startOn(): Day | null {
    return this.startAt ? dayOf(this.startAt, zoneOf(this)) : null;
  }

  get durationMinutes(): number {
    return this.startAt && this.endAt ? wholeMinutesBetween(this.startAt, this.endAt) : 0;
  }
}

export class CountedAdministrativeIncident extends lightCopy(
  'incident.summary',
  'administrative-incident',
  [],
  {},
  { extends: CountedIncident },
) {}

export class CountedEfficiencyIncident extends lightCopy(
  'incident.summary',
  'efficiency-incident',
  [],
  {},
  { extends: CountedIncident },
) {}

export class CountedLiabilityIncident extends lightCopy(
  'incident.summary',
  'liability-incident',
  [],
  {},
  { extends: CountedIncident },
) {}

export class CountedProductionIncident extends lightCopy(
  'incident.summary',
  'production-incident',
  [],
  { isDownTime: boolean },
  { extends: CountedIncident },
) {}

export class CountedSafetyIncident extends lightCopy(
  'incident.summary',
  'safety-incident',
  [],
  {},
  { extends: CountedIncident },
) {}

export class CountedIncidentShift extends lightCopy('incident.summary', 'tender-job-schedule-shift', [], {
  acceptedTrucker: belongsTo('trucker', { sync: true, readOnly: true }),
}) {}

export class CountedIncidentTrucker extends lightCopy('incident.summary', 'trucker', ['companyName']) {}
