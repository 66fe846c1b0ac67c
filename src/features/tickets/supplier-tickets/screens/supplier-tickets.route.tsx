import { Route } from '@core/router/route';
import { pagedModelTask } from '@data/paging/paged-model-task';
import { MaterialSitePicker } from '@features/record-controls/pickers/material-pickers';
import { recordFilters } from '@features/record-controls/pickers/record-filters';
import { dayBounds } from '@lib/dates/day-ranges';
import { dasherize } from '@lib/text/casing';
import { fullWidth } from '@session/layout/container';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { MaterialSupplierRoute } from '@session/perspectives/material-supplier-route';
import type { FilterContext, FilterInputProps } from '@ui/filters/filter';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { filters } from '@ui/filters/filters';

const INCLUDES = [
  'trip',
  'trip.tender-job-schedule-shift',
  'trip.tender-job-schedule-shift.job-schedule-shift',
  'trip.tender-job-schedule-shift.job-schedule-shift.job',
  'job-production-plan.customer',
  'trip.origin',
  'trip.destination',
  'material-type',
  'material-mix-design',
  'material-unit-of-measure-quantities',
  'material-unit-of-measure-quantities.unit-of-measure',
  'source',
].join(',');

const SOURCES = [
  { value: 'RawMaterialTransaction', label: 'Imported' },
  { value: 'TicketReport', label: 'Ticket report' },
  { value: 'User', label: 'Entered by hand' },
];

export class SupplierTicketsScreen extends filteredScreen({
  ticketNumber: filters.search({ label: 'Ticket number' }),
  status: filters.choice({
    default: 'all live',
    options: [
      { value: 'all live', label: 'All Live' },
      'unmatched',
      'editing',
      'submitted',
      'accepted',
      'rejected',
      'denied',
      'invalidated',
    ],
  }),
  transactionAtMin: filters.dayRange({ label: 'Dates', end: 'transactionAtMax', sentAs: false }),
  transactionAtMax: filters.day({ sentAs: false }),
  materialSite: {
    input: (props: FilterInputProps, { screen }: FilterContext) => (
      <MaterialSitePicker {...props} supplierId={screen.use(NavHierarchy).materialSupplierId} />
    ),
  },
  materialType: recordFilters.materialType(),
  ultimateMaterialType: recordFilters.baseMaterialType({ label: 'Base material' }),
  transactionDate: filters.day({ label: 'Day' }),
  hasShift: filters.yesNo({ default: 'all' }),
  hasMixDesign: filters.yesNo({ default: 'all' }),
  sourceType: filters.choice({ label: 'Source', default: 'all', options: SOURCES }),
  isVoided: filters.yesNo({ label: 'Voided' }),
  trucker: recordFilters.trucker(),
  customer: recordFilters.customer(),
  shiftTruckNumber: filters.text({ label: 'Truck of the shift' }),
  shiftJobNumber: filters.text({ label: 'Job number of the shift' }),
  rawTruckName: filters.text({ label: 'Truck on the ticket' }),
  rawTruckerName: filters.text({ label: 'Trucker on the ticket' }),
  rawMaterialId: filters.text({ label: 'Material code on the ticket' }),
  rawJobNumber: filters.text({ label: 'Job number on the ticket' }),
  rawIsVoided: filters.yesNo({ label: 'Voided at the scale' }),
  rawIsMillings: filters.yesNo({ label: 'Millings' }),
  showNonOvan: filters.choice({
    label: 'Jobs',
    default: 'true',
    allValue: 'true',
    isLocal: true,
    sentAs: false,
    options: [{ value: 'false', label: 'With a plan' }],
  }),
}) {}

export class SupplierTicketsRoute extends Route {
  override screen = this.screenState(SupplierTicketsScreen);
  override behaviours = [fullWidth()];

  override modelTask = pagedModelTask(this, 'material-transaction', function* () {
    const supplier = yield* this.enclosing(MaterialSupplierRoute).modelTask.wait();
    const { transactionAtMin: startOn, transactionAtMax: endOn, filter } = this.screen;

    return {
      filter: {
        'material-supplier': supplier.id,
        ...Object.fromEntries(Object.entries(filter).map(([key, value]) => [dasherize(key), value])),
        ...dayBounds('transaction-at', { startOn, endOn }, this.use(NavHierarchy).timeZoneId),
      },
      include: INCLUDES,
      sort: '-transaction-at',
      page: { limit: 20 },
    };
  });
}
