import { json } from '@core/store/fields';
import { lightCopies, lightCopy } from '@data/records/record';

const FOLDER = 'developer-trucker-certification-classifications.spend-report';

export class SpendTimeCard extends lightCopy(FOLDER, 'time-card', [
  'costAmount',
  'totalHours',
  'trailer',
  'tractor',
  'trucker',
  'tenderJobScheduleShift',
  'jobScheduleShift',
  'jobProductionPlan',
]) {}

export class SpendPlan extends lightCopy(FOLDER, 'job-production-plan', ['jobNumber', 'jobName'], {
  materialTypeUltimateParentQualifiedNames: json<string | string[]>({ readOnly: true }),
}) {
  get materials(): string {
    return [this.materialTypeUltimateParentQualifiedNames ?? []].flat().join(', ');
  }
}

export const PlainCopies = lightCopies(FOLDER, {
  'tender-job-schedule-shift': [],
  'job-schedule-shift': ['startDate'],
  tractor: ['plateJurisdictionCode', 'plateNumber', 'number'],
  trailer: ['number'],
  trucker: ['companyName'],
});
