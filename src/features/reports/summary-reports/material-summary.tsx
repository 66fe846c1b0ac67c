import { loadSummary } from '@records/summaries/load-summary';
import { baseMaterial, recordFilter, textFilter } from './filter-inputs';
import type { SummaryReport } from './summary-report';

/** A report of the hauled materials. The server adds up their tickets. */
export const materialSummary: SummaryReport = {
  title: 'Material Summary',
  icon: 'material-transaction',
  levels: {
    material_type: 'Material',
    material_type_fully_qualified_name_base: 'Base Material',
    material_supplier: 'Supplier',
    material_site: 'Material Site',
    broker: 'Branch',
    customer: 'Customer',
    business_unit: 'Business Unit',
    project: 'Project',
    trucker: 'Trucker',
    job_site: 'Job Site',
    job_number: 'Job Number',
    date: 'Date',
    dow: 'Day of the Week',
    week: 'Week',
    month: 'Month',
    year: 'Year',
  },
  metrics: {
    tonsSum: { label: 'Tons', format: { precision: 0 } },
    materialTransactionCount: { label: 'Tickets', format: { precision: 0 } },
  },
  headlines: ['tonsSum', 'materialTransactionCount'],
  filters: {
    broker: recordFilter.broker,
    customer: { ...recordFilter.customer, needsBranch: true },
    trucker: { ...recordFilter.trucker, needsBranch: true },
    material_supplier: { ...recordFilter.materialSupplier, needsBranch: true },
    material_site: { ...recordFilter.materialSite, needsBranch: true },
    business_unit: { ...recordFilter.businessUnit, needsBranch: true },
    project: { ...recordFilter.project, needsBranch: true },
    material_type_fully_qualified_name_base: baseMaterial,
    job_number: textFilter('Job Number'),
  },
  defaultFilters: {},
  presets: [
    {
      label: 'Materials, Last 30 Days',
      startDateOffset: -30,
      endDateOffset: -1,
      groupBys: ['material_type'],
    },
    {
      label: 'Suppliers, Last 30 Days',
      startDateOffset: -30,
      endDateOffset: -1,
      groupBys: ['material_supplier', 'material_site'],
    },
    {
      label: 'Base Materials by Customer, Last 90 Days',
      startDateOffset: -90,
      endDateOffset: -1,
      groupBys: ['customer', 'material_type_fully_qualified_name_base'],
    },
  ],

  *measure(owner, { startOn, endOn, groupBy, filters }) {
    return yield* loadSummary(owner, 'material-transaction-summary', {
      groupBy,
      filters: { ...filters, date_min: startOn, date_max: endOn },
    });
  },
};
