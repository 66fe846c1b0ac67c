import type { App } from '@core/services/app';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import type { DayRange } from '@lib/dates/day-ranges';
import { groupToMap } from '@lib/lists/group-by';
import { roundTogether } from '@lib/numbers/arithmetic';
import { formatPercentage, formatPrice } from '@lib/numbers/format-number';
import { toNumber } from '@lib/numbers/parse-number';
import type { Maybe } from '@lib/values/presence';

type Shift = RecordOf<'daily-cost-summary-only.job-schedule-shift'>;
type BillableUnit = RecordOf<'daily-cost-summary-only.service-type-unit-of-measure'>;
type Quantity = RecordOf<'daily-cost-summary-only.service-type-unit-of-measure-quantity'>;

export interface CostCodeRow {
  id: string;
  hours: number;
  subtotal: number;
}

/** The shifts of a plan, for one row of the report. Shifts without a plan have a row for each job site. */
export interface JobProductionPlanRow {
  key: string;
  jobSite: Shift['jobSite'];
  jobProductionPlan: RecordOf<'daily-cost-summary-only.job-production-plan'> | null;
  shifts: readonly Shift[];
  /** The name of the plan's planner. */
  foremanName: string;
  serviceTypeUnitOfMeasures: readonly BillableUnit[];
  costCodeRows: readonly CostCodeRow[];
}

const INCLUDES = [
  'customer',
  'time-card',
  'time-card.tender-job-schedule-shift',
  'time-card.service-type-unit-of-measure-quantities',
  'time-card.service-type-unit-of-measure-quantities.service-type-unit-of-measure',
  'time-card.time-card-cost-code-allocation',
  'accepted-customer-tender-job-schedule-shift',
  'job-site',
  'job',
  'job.service-type-unit-of-measures',
  'job.service-type-unit-of-measures.unit-of-measure',
  'job.job-production-plan',
  'job.job-production-plan.customer',
  'job.job-production-plan.cost-codes',
  'job.job-production-plan.planner',
  'job.job-production-plan.unit-of-measure',
];

/** The fields of a time card that customers may see. They must not see what the branch pays the trucker. */
const CUSTOMERS_FIELDS = {
  'time-cards':
    'revenue-amount,total-hours,status,time-card-cost-code-allocation,tender-job-schedule-shift,service-type-unit-of-measure-quantities',
};

interface Request extends DayRange {
  broker: Maybe<string>;
  customer: Maybe<string>;
  hidesCosts?: boolean;
}

/** Loads the managed shifts of a period that both the customer and a trucker have accepted. */
export function* loadDailyCost(
  { app }: { app: App },
  { startOn, endOn, broker, customer, hidesCosts }: Request,
): Flow<Shift[]> {
  return yield* app.use(QueryAll).perform('daily-cost-summary-only.job-schedule-shift', {
    filter: {
      'on-accepted-customer-tender': true,
      'on-accepted-broker-tender': true,
      'is-managed': true,
      'start-date-min': startOn,
      'start-date-max': endOn,
      ...(broker && { broker }),
      ...(customer && { customer }),
    },
    include: INCLUDES.join(','),
    ...(hidesCosts && { fields: CUSTOMERS_FIELDS }),
    meta: {
      job_schedule_shift: 'accepted_shift_assignment',
      tender_job_schedule_shift: 'total_accepted_tons,total_accepted_material_transaction_loads',
    },
  });
}

/** Groups shifts by plan. The rows are in the order of their first shifts. */
export function planRowsOf(shifts: readonly Shift[]): JobProductionPlanRow[] {
  const shiftsByRow = groupToMap(shifts, ({ job, jobSiteId }) =>
    job?.jobProductionPlanId ? `plan-${job.jobProductionPlanId}` : `site-${jobSiteId ?? ''}`,
  );

  return [...shiftsByRow].map(([key, own]) => {
    const jobs = own.map(({ job }) => job);
    const plan = jobs[0]?.jobProductionPlan ?? null;
    const unitsOfJobs = jobs.map((job) =>
      (job?.serviceTypeUnitOfMeasures ?? []).filter(({ isQuantifiable }) => isQuantifiable),
    );

    return {
      key,
      jobSite: own[0]?.jobSite ?? null,
      jobProductionPlan: plan,
      shifts: own,
      foremanName: plan?.planner?.name ?? '',
      serviceTypeUnitOfMeasures: unitsOfJobs.find((units) => units.length > 0) ?? [],
      costCodeRows: costCodeRowsOf(own),
    };
  });
}

/** The subtotals add up to the plan's total, to the cent. */
function costCodeRowsOf(shifts: readonly Shift[]): CostCodeRow[] {
  const rows = new Map<string, CostCodeRow>();

  for (const { timeCard } of shifts)
    for (const detail of timeCard?.timeCardCostCodeAllocation?.details ?? []) {
      const id = String(detail.cost_code_id);
      const share = toNumber(detail.percentage) ?? 0;
      const row = rows.get(id) ?? { id, hours: 0, subtotal: 0 };

      rows.set(id, {
        id,
        hours: row.hours + share * (timeCard?.totalHours ?? 0),
        // If the revenue is missing or zero, the cost counts instead.
        subtotal: row.subtotal + share * (timeCard?.revenueAmount || timeCard?.costAmount || 0),
      });
    }

  const subtotals = roundTogether(
    [...rows.values()].map(({ subtotal }) => subtotal),
    2,
  );
  return [...rows.values()].map((row, index) => ({ ...row, subtotal: subtotals[index] ?? 0 }));
}

export function linesOf({ timeCard }: Shift, unit: BillableUnit): Quantity[] {
  const lines = timeCard?.serviceTypeUnitOfMeasureQuantities ?? [];

  return lines.filter((line) => line.serviceTypeUnitOfMeasureId === unit.id);
}

/**
 * Returns the rate that the customer pays. Before there is a time card, it is the rate in the tender. A cost-plus rate shows as
 * its mark-up: "+15%".
 */
export function customerRateOf(shift: Shift, unit: BillableUnit): string {
  const [line] = linesOf(shift, unit);
  if (line?.isCustomerCostPlus) return `+${formatPercentage((line.costPlusRateAmountCustomer ?? 1) - 1)}`;
  if (line) return formatPrice(line.rateAmountCustomer);

  const agreed = shift.acceptedCustomerTenderJobScheduleShift?.rates.find(
    (rate) => String(rate.service_type_unit_of_measure_id) === unit.id,
  );
  return formatPrice(agreed?.price_per_unit);
}
