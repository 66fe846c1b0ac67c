import { APPROVED_STATUSES } from '@records/plans/status/plan-statuses';
import { loadSummary } from '@records/summaries/load-summary';
import { Select } from '@ui/selects/select';
import { baseMaterial, recordFilter, textFilter } from './filter-inputs';
import { SEGMENTS, type SummaryReport } from './summary-report';

const MATERIALS = 'material_type_ultimate_parent_qualified_names';
const SEGMENT = 'is_customer_controlled_by_broker';
const WHOLE = { precision: 0 };
const SEGMENT_OPTIONS = Object.entries(SEGMENTS).map(([value, label]) => ({ value, label }));

/** A report of the production and the costs of plans. The user chooses how they are grouped. */
export const jobSummary: SummaryReport = {
  title: 'Job Summary',
  icon: 'job-production-plan',
  levels: {
    broker: 'Branch',
    customer: 'Customer',
    business_unit: 'Business Unit',
    project: 'Project',
    planner: 'Planner',
    project_manager: 'Project Manager',
    contractor: 'Contractor',
    job_number: 'Job Number',
    job_name: 'Job Name',
    [MATERIALS]: 'Materials',
    [SEGMENT]: 'Customer Segment',
    date: 'Date',
    dow: 'Day of the Week',
    week: 'Week',
    month: 'Month',
    year: 'Year',
  },
  metrics: {
    planCount: { label: 'Plans', format: WHOLE },
    tonsSum: { label: 'Tons', format: WHOLE },
    goalTonsSum: { label: 'Goal Tons', format: WHOLE },
    productionHoursSum: { label: 'Hours', format: { precision: 1 } },
    goalProductionHoursSum: { label: 'Goal Hours', format: { precision: 1 } },
    truckSpendSum: { label: 'Truck Spend', format: { type: 'currency|0' }, isRevenue: true },
    actualPracticalSurplusPct: { label: 'Truck Surplus', format: { format: '0%' } },
  },
  headlines: ['tonsSum', 'goalTonsSum', 'productionHoursSum', 'planCount'],
  filters: {
    broker: { ...recordFilter.broker, heading: 'Branches:' },
    business_unit: { ...recordFilter.businessUnit, heading: 'Business Units:', needsBranch: true },
    customer: { ...recordFilter.customer, heading: 'Customers:', needsBranch: true },
    planner: { ...recordFilter.planner, heading: 'Planners:' },
    project: { ...recordFilter.project, needsBranch: true },
    job_number: textFilter('Job Number'),
    job_name: textFilter('Job Name'),
    [MATERIALS]: {
      ...baseMaterial,
      note: 'Matches plans with only this one material type.',
    },
    [SEGMENT]: {
      label: 'Customer Segment',
      heading: 'Customer Segment:',
      valueLabel: (value) => SEGMENTS[value === 'false' ? 'false' : 'true'],
      input: (props) => <Select {...props} options={SEGMENT_OPTIONS} />,
    },
  },
  defaultFilters: { status: APPROVED_STATUSES.text },
  presets: [
    { label: 'Customers, Last 30 Days', startDateOffset: -30, endDateOffset: -1, groupBys: ['customer'] },
    {
      label: 'Jobs, Last 7 Days',
      startDateOffset: -7,
      endDateOffset: -1,
      groupBys: ['job_number', 'job_name'],
    },
    { label: 'Planners, Last 90 Days', startDateOffset: -90, endDateOffset: -1, groupBys: ['planner'] },
    {
      label: 'Materials, Last Year',
      startDateOffset: -365,
      endDateOffset: -1,
      groupBys: [MATERIALS],
    },
  ],

  // Without levels, the whole period must be one group. So this splits it at its first day, and nothing is left before the split.
  *measure(owner, { groupBy, filters, ...request }) {
    return yield* loadSummary(owner, 'job-production-plan-summary', {
      ...request,
      filters: {
        ...filters,
        ...(filters[MATERIALS] ? { is_single_base_material_type: true } : undefined),
        // The server would read the text "false" as true, so this sends a boolean.
        ...(SEGMENT in filters ? { [SEGMENT]: String(filters[SEGMENT]) !== 'false' } : undefined),
      },
      ...(groupBy ? { groupBy } : { groupBy: ['after'], afterDate: request.startOn }),
    });
  },
};
