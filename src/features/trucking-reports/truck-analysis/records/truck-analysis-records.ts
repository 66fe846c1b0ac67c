import { belongsTo, hasMany } from '@core/store/fields';
import { lightCopy } from '@data/records/record';
import { roundTo } from '@lib/numbers/arithmetic';
import { toNumber } from '@lib/numbers/parse-number';
import { sumBy } from '@lib/numbers/statistics';

const FOLDER = 'truck-analysis-report';

export class AnalysisShift extends lightCopy(FOLDER, 'tender-job-schedule-shift', [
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
]) {}

export class AnalysisJobShift extends lightCopy(FOLDER, 'job-schedule-shift', [
  'dispatchInstructions',
  'job',
  'jobSite',
  'customer',
]) {}

export class AnalysisJob extends lightCopy(FOLDER, 'job', ['jobProductionPlan']) {}

export class AnalysisPlan extends lightCopy(FOLDER, 'job-production-plan', [
  'jobName',
  'jobNumber',
  'customer',
  'jobProductionPlanMaterialSites',
  'jobProductionPlanMaterialTypes',
]) {}

export class AnalysisPlanSite extends lightCopy(FOLDER, 'job-production-plan-material-site', [
  'materialSite',
]) {}

export class AnalysisPlanMaterial extends lightCopy(FOLDER, 'job-production-plan-material-type', [
  'materialType',
  'quantity',
]) {}

export class AnalysisMaterial extends lightCopy(FOLDER, 'material-type', ['name']) {}

export class AnalysisMaterialSite extends lightCopy(FOLDER, 'material-site', ['name']) {}

export class AnalysisJobSite extends lightCopy(FOLDER, 'job-site', ['name']) {}

export class AnalysisCustomer extends lightCopy(FOLDER, 'customer', ['companyName']) {}

export class AnalysisTrucker extends lightCopy(FOLDER, 'trucker', ['companyName']) {}

export class AnalysisUser extends lightCopy(FOLDER, 'user', ['name']) {}

export class AnalysisTractor extends lightCopy(FOLDER, 'tractor', ['number']) {}

export class AnalysisTrailer extends lightCopy(FOLDER, 'trailer', ['number', 'trailerClassification']) {}

export class AnalysisClassification extends lightCopy(FOLDER, 'trailer-classification', [
  'name',
  'abbreviation',
]) {}

export class AnalysisDriverDay extends lightCopy(FOLDER, 'trucker-shift-set', ['parkingSiteStartAt']) {}

export class AnalysisTicket extends lightCopy(FOLDER, 'material-transaction', [
  'status',
  'isVoided',
  'materialType',
]) {}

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

  /** A code that is not among those loaded is named by its id. */
  get costCodePct(): { code: string; percentage: number }[] {
    return this.details.map((detail) => {
      const id = String(detail.cost_code_id);

      return {
        code: this.costCodes.find((costCode) => costCode.id === id)?.code ?? `#${id}`,
        percentage: roundTo((toNumber(detail.percentage) ?? 0) * 100, 2),
      };
    });
  }

  /** 1 when the split is complete. */
  get percentageTotal(): number {
    return roundTo(
      sumBy(this.details, ({ percentage }) => toNumber(percentage)),
      4,
    );
  }
}

export class AnalysisCostCode extends lightCopy(FOLDER, 'cost-code', ['code']) {}

export class AnalysisQuantity extends lightCopy(FOLDER, 'service-type-unit-of-measure-quantity', [
  'serviceTypeUnitOfMeasure',
]) {}

export class AnalysisBillableUnit extends lightCopy(FOLDER, 'service-type-unit-of-measure', [], {
  serviceType: belongsTo('service-type'),
  unitOfMeasure: belongsTo('unit-of-measure'),
}) {
  get label(): string {
    return `${this.serviceType?.name ?? ''} / ${this.unitOfMeasure?.name ?? ''}`;
  }
}

export class AnalysisServiceType extends lightCopy(FOLDER, 'service-type', ['name']) {}

export class AnalysisUnit extends lightCopy(FOLDER, 'unit-of-measure', ['name']) {}
