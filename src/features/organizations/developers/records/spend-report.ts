import { json } from '@core/store/fields';
import { view } from '@data/records/record';

const FOLDER = 'developer-trucker-certification-classifications.spend-report';

export class SpendTimeCard extends view(FOLDER, 'time-card', [
  'costAmount',
  'totalHours',
  'trailer',
  'tractor',
  'trucker',
  'jobScheduleShift',
  'jobProductionPlan',
]) {}

export class SpendPlan extends view(FOLDER, 'job-production-plan', ['jobNumber', 'jobName'], {
  materialTypeUltimateParentQualifiedNames: json<string | string[]>({ readOnly: true }),
}) {
  get materials(): string {
    return [this.materialTypeUltimateParentQualifiedNames ?? []].flat().join(', ');
  }
}

export class SpendShift extends view(FOLDER, 'job-schedule-shift', ['startDate']) {}

export class SpendTractor extends view(FOLDER, 'tractor', [
  'plateJurisdictionCode',
  'plateNumber',
  'number',
]) {}

export class SpendTrailer extends view(FOLDER, 'trailer', ['number']) {}

export class SpendTrucker extends view(FOLDER, 'trucker', ['companyName']) {}
