import { belongsTo, boolean, hasMany, list } from '@core/store/fields';
import { lightCopy } from '@data/records/record';
import { uniq } from '@lib/lists/uniq';
import type { Numeric } from '@lib/numbers/parse-number';
import { humanize } from '@lib/text/casing';
import type { Maybe } from '@lib/values/presence';
import type { WireLoad } from '@records/plans/balances/wire-load';

const RATE = 'material-load-out-rate';
const SYNC = { sync: true } as const;

/** A plan that loads material at a plant, or delivers material there. */
export class LoadOutPlan extends lightCopy(
  RATE,
  'job-production-plan',
  [
    'jobName',
    'jobNumber',
    'startOn',
    'startTime',
    'endTime',
    'status',
    'isOnHold',
    'timeZoneId',
    'externalJobNumber',
    'calculatedMiles',
    'goalHours',
    'requiresMaterials',
  ],
  {
    customer: belongsTo('customer', SYNC),
    broker: belongsTo('broker', SYNC),
    contractor: belongsTo('contractor', SYNC),
    jobSite: belongsTo('job-site', SYNC),
    startSite: belongsTo(['job-site', 'material-site'], SYNC),
    planner: belongsTo('user', SYNC),
    projectManager: belongsTo('user', SYNC),
    jobProductionPlanSegments: hasMany('job-production-plan-segment', SYNC),
    jobProductionPlanMaterialTypes: hasMany('job-production-plan-material-type', SYNC),
    jobProductionPlanMaterialSites: hasMany('job-production-plan-material-site', SYNC),
    costCodes: hasMany('cost-code', SYNC),
    jobs: hasMany('job', SYNC),
    materialTransactions: hasMany('material-transaction', { ...SYNC, inverse: 'jobProductionPlan' }),
  },
) {
  /** The plan's contractor, or else the usual one of its customer. A customer without a contractor works for itself. */
  get contractorName(): Maybe<string> {
    return (this.contractor ?? this.customer?.defaultContractor)?.name ?? this.customer?.companyName;
  }

  /** The cost codes to which the plan's tickets are charged. */
  get ticketCostCodeIds(): string[] {
    const shares = this.materialTransactions.flatMap(
      (ticket) => ticket.materialTransactionCostCodeAllocation?.details ?? [],
    );

    return uniq(shares.map((share) => String(share.cost_code_id)));
  }
}

/** Calculates the loads of a plan. The server does that when the record is saved. */
export class LoadOutCalculator extends lightCopy(
  RATE,
  'job-production-plan-supply-demand-balance-calculator',
  [],
  {
    jobProductionPlan: belongsTo('job-production-plan'),
    plannedMaterialTransactions: list<WireLoad>({ readOnly: true }),
    actualMaterialTransactions: list<WireLoad>({ readOnly: true }),
    transactionPrerequisites: list<Readonly<Record<string, boolean>>>({ readOnly: true }),
    areTransactionPrerequisites: boolean({ readOnly: true }),
  },
) {
  /** The values that the server needs to calculate the loads, and that the plan lacks. */
  get missingTransactionPrerequisites(): string[] {
    if (this.areTransactionPrerequisites !== false) return [];

    return Object.entries(this.transactionPrerequisites[0] ?? {}).flatMap(([key, isMet]) =>
      isMet ? [] : humanize(key),
    );
  }
}

export class LoadOutSegment extends lightCopy(
  RATE,
  'job-production-plan-segment',
  ['quantity', 'isExpectingWeighedTransactions', 'plannedMinutes', 'sequenceIndex', 'startSiteKind'],
  {
    materialSite: belongsTo('material-site', SYNC),
    materialType: belongsTo('material-type', SYNC),
    costCode: belongsTo('cost-code', SYNC),
  },
) {}

export class LoadOutMaterial extends lightCopy(RATE, 'job-production-plan-material-type', ['quantity'], {
  materialSite: belongsTo('material-site', SYNC),
  materialType: belongsTo('material-type', SYNC),
  unitOfMeasure: belongsTo('unit-of-measure', SYNC),
  jobProductionPlanMaterialTypeQualityControlRequirements: hasMany(
    'job-production-plan-material-type-quality-control-requirement',
    SYNC,
  ),
}) {
  get hasQualityControlRequirements(): boolean {
    return this.jobProductionPlanMaterialTypeQualityControlRequirements.length > 0;
  }
}

export class LoadOutRequirement extends lightCopy(
  RATE,
  'job-production-plan-material-type-quality-control-requirement',
  ['note'],
  { qualityControlClassification: belongsTo('quality-control-classification', SYNC) },
) {
  get qualityControlClassificationName(): Maybe<string> {
    return this.qualityControlClassification?.name;
  }
}

export class LoadOutTicket extends lightCopy(RATE, 'material-transaction', [], {
  jobProductionPlan: belongsTo('job-production-plan', { inverse: 'materialTransactions' }),
  materialTransactionCostCodeAllocation: belongsTo('material-transaction-cost-code-allocation', {
    ...SYNC,
    inverse: 'materialTransaction',
  }),
}) {}

export class LoadOutAllocation extends lightCopy(RATE, 'material-transaction-cost-code-allocation', [], {
  details: list<{ cost_code_id: Numeric }>({ readOnly: true }),
  materialTransaction: belongsTo('material-transaction', {
    inverse: 'materialTransactionCostCodeAllocation',
  }),
}) {}
