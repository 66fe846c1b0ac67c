import { belongsTo, hasMany } from '@core/store/fields';
import { lightCopies, lightCopy } from '@data/records/record';
import { roundTo } from '@lib/numbers/arithmetic';
import { toNumber } from '@lib/numbers/parse-number';
import { sumBy } from '@lib/numbers/statistics';

const FOLDER = 'truck-analysis-report';

export class AnalysisCard extends lightCopy(
  FOLDER,
  'time-card',
  ['startAt', 'endAt', 'totalHours', 'costAmount', 'timeCardCostCodeAllocation'],
  { serviceTypeUnitOfMeasureQuantities: hasMany('service-type-unit-of-measure-quantity') },
) {}

export class AnalysisAllocation extends lightCopy(FOLDER, 'time-card-cost-code-allocation', [
  'details',
  'costCodes',
]) {
  get hasCostCodes(): boolean {
    return this.details.length > 0;
  }

  /** The cost codes with their percentages. A code that is not loaded shows as its id: "#12". */
  get costCodePct(): { code: string; percentage: number }[] {
    return this.details.map((detail) => {
      const id = String(detail.cost_code_id);

      return {
        code: this.costCodes.find((costCode) => costCode.id === id)?.code ?? `#${id}`,
        percentage: roundTo((toNumber(detail.percentage) ?? 0) * 100, 2),
      };
    });
  }

  /** The sum of the percentages. It is 1 if the whole cost has been split. */
  get percentageTotal(): number {
    return roundTo(
      sumBy(this.details, ({ percentage }) => toNumber(percentage)),
      4,
    );
  }
}

export class AnalysisBillableUnit extends lightCopy(FOLDER, 'service-type-unit-of-measure', [], {
  serviceType: belongsTo('service-type'),
  unitOfMeasure: belongsTo('unit-of-measure'),
}) {
  get label(): string {
    return `${this.serviceType?.name ?? ''} / ${this.unitOfMeasure?.name ?? ''}`;
  }
}

export const PlainCopies = lightCopies(FOLDER, {
  'tender-job-schedule-shift': [
    'startAt',
    'timeZoneId',
    'jobScheduleShift',
    'acceptedTrucker',
    'sellerOperationsContact',
    'trailer',
    'tractor',
    'truckerShiftSet',
    'timeCards',
    'materialTransactions',
  ],
  'job-schedule-shift': ['dispatchInstructions', 'job', 'jobSite', 'customer'],
  job: ['jobProductionPlan'],
  'job-production-plan': [
    'jobName',
    'jobNumber',
    'customer',
    'jobProductionPlanMaterialSites',
    'jobProductionPlanMaterialTypes',
  ],
  'job-production-plan-material-site': ['materialSite'],
  'job-production-plan-material-type': ['materialType', 'quantity', 'unitOfMeasure'],
  'material-type': ['name'],
  'material-site': ['name'],
  'job-site': ['name'],
  customer: ['companyName'],
  trucker: ['companyName'],
  user: ['name'],
  tractor: ['number'],
  trailer: ['number', 'trailerClassification'],
  'trailer-classification': ['name', 'abbreviation'],
  'trucker-shift-set': ['parkingSiteStartAt'],
  'material-transaction': ['status', 'isVoided', 'materialType'],
  'cost-code': ['code'],
  'service-type-unit-of-measure-quantity': ['serviceTypeUnitOfMeasure'],
  'service-type': ['name'],
  'unit-of-measure': ['name', 'abbreviation'],
});
