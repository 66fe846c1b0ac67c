import { json } from '@core/store/fields';
import { lightCopy } from '@data/records/record';

const FOLDER = 'developer-trucker-certification-classifications.spend-report';

export class SpendTimeCard extends lightCopy(FOLDER, 'time-card', [
  'costAmount',
  'totalHours',
  'trailer',
  'tractor',
  'trucker',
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

export class SpendShift extends lightCopy(FOLDER, 'job-schedule-shift', ['startDate']) {}

export class SpendTractor extends lightCopy(FOLDER, 'tractor', [
  'plateJurisdictionCode',
  'plateNumber',
  'number',
]) {}

export class SpendTrailer extends lightCopy(FOLDER, 'trailer', ['number']) {}

export class SpendTrucker extends lightCopy(FOLDER, 'trucker', ['companyName']) {}
