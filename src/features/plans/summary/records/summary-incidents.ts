import { string } from '@core/store/fields';
import { lightCopy } from '@data/records/record';
import { wholeMinutesBetween } from '@lib/dates/instant';
import type { Maybe } from '@lib/values/presence';

export class SummaryIncident extends lightCopy(
  'job-production-plan.show.summary',
  'incident',
  ['startAt', 'endAt', 'status'],
  { polymorphicType: string({ readOnly: true }) },
) {
  get durationMinutesBetweenStartAndEnd(): number {
    return this.startAt && this.endAt ? wholeMinutesBetween(this.startAt, this.endAt) : 0;
  }
}

export class SummaryProductionIncident extends lightCopy(
  'job-production-plan.show.summary',
  'production-incident',
  ['netImpactMinutes'],
  {},
  { extends: SummaryIncident },
) {
  get durationMinutes(): Maybe<number> {
    return this.durationMinutesBetweenStartAndEnd || this.netImpactMinutes;
  }
}

export class SummaryLiabilityIncident extends lightCopy(
  'job-production-plan.show.summary',
  'liability-incident',
  ['netImpactMinutes', 'netImpactDollars'],
  {},
  { extends: SummaryIncident },
) {}

export class SummaryAdministrativeIncident extends lightCopy(
  'job-production-plan.show.summary',
  'administrative-incident',
  [],
  {},
  { extends: SummaryIncident },
) {}

export class SummaryEfficiencyIncident extends lightCopy(
  'job-production-plan.show.summary',
  'efficiency-incident',
  [],
  {},
  { extends: SummaryIncident },
) {}

export class SummarySafetyIncident extends lightCopy(
  'job-production-plan.show.summary',
  'safety-incident',
  [],
  {},
  { extends: SummaryIncident },
) {}
