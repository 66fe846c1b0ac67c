import { Route } from '@core/router/route';
import type { RecordOf } from '@core/store/record-types';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { Store } from '@data/store/store';
import { descendsFrom } from '@features/materials/material-types/type-tree';
import { jobSiteFilter } from '@features/organizations/job-sites/job-site-filter';
import { recordFilters } from '@features/record-controls/pickers/record-filters';
import { addDays, dayOf } from '@lib/dates/day';
import { formatJobName } from '@lib/labels/job-labels';
import { joinPresent } from '@lib/text/join';
import { containsText } from '@lib/text/search';
import type { Maybe } from '@lib/values/presence';
import { zoneOf } from '@records/zones/zone-of';
import { hideSidebar } from '@session/layout/sidebar';
import { filters } from '@ui/filters/filters';
import { PAST_WEEK } from '@ui/reports/periods';
import { reportScreen } from '@ui/reports/report-screen';

type Shift = RecordOf<'truck-analysis-report.tender-job-schedule-shift'>;

export const planOf = ({ jobScheduleShift }: Shift) => jobScheduleShift?.job?.jobProductionPlan;

/** These filters hide loaded shifts, and send no request. */
const LOCAL = { isLocal: true, sentAs: false } as const;

const JOB = 'job-schedule-shift.job.job-production-plan';
const INCLUDES = [
  'accepted-trucker,seller-operations-contact,trailer.trailer-classification,tractor,trucker-shift-set',
  'job-schedule-shift.job-site,job-schedule-shift.customer',
  `${JOB}.job-production-plan-material-sites.material-site`,
  `${JOB}.job-production-plan-material-types.material-type`,
  `${JOB}.job-production-plan-material-types.unit-of-measure`,
  'time-cards.time-card-cost-code-allocation.cost-codes',
  'time-cards.service-type-unit-of-measure-quantities.service-type-unit-of-measure.service-type',
  'time-cards.service-type-unit-of-measure-quantities.service-type-unit-of-measure.unit-of-measure',
  'material-transactions.material-type',
].join(',');

class TruckAnalysisScreen extends reportScreen(PAST_WEEK, {
  searchQuery: filters.search({
    ...LOCAL,
    as: 'searchQuery',
    label: 'Search',
    placeholder: 'Truck, driver or job',
  }),
  customer: recordFilters.customer({ label: 'Customer' }),
  materialType: recordFilters.materialType({ ...LOCAL, as: 'materialType', label: 'Material' }),
  materialSite: recordFilters.materialSite({ ...LOCAL, as: 'materialSite', label: 'Material site' }),
  jobSite: jobSiteFilter({ ...LOCAL, as: 'jobSite', label: 'Job site' }),
  showShiftsWithoutTimeCards: filters.choice({
    ...LOCAL,
    as: 'showShiftsWithoutTimeCards',
    label: 'Shifts',
    options: [{ value: 'true', label: 'Also without time cards' }],
    default: 'false',
    allValue: 'false',
  }),
}) {}

export class TruckAnalysisRoute extends Route {
  override screen = this.screenState(TruckAnalysisScreen);
  override behaviours = [hideSidebar()];

  override modelTask = modelTask(this, function* () {
    const { startOn, endOn } = this.screen.period;

    const shifts = yield* this.use(QueryAll).perform('truck-analysis-report.tender-job-schedule-shift', {
      filter: {
        broker: this.param('branch_id'),
        cancelled: 'false',
        'related-tender-status': 'accepted',
        'tender-type': 'BrokerTender',
        // The server leaves out these two days themselves, so the period is a day longer at each end.
        'shift-starts-after': addDays(startOn, -1),
        'shift-starts-before': addDays(endOn, 1),
        ...this.screen.filter,
      },
      sort: '-start-at',
      include: INCLUDES,
    });

    // The server may return shifts of the day before the period, too. This leaves them out.
    return shifts.filter((shift) => !shift.startAt || dayOf(shift.startAt, zoneOf(shift)) >= startOn);
  });

  /** Reads the copies that the filter has loaded to offer the materials. */
  private readonly parentIdOf = (id: string): Maybe<string> =>
    this.use(Store).peek('material-type-options-service.material-type', id)?.parentMaterialTypeId;

  isShown(shift: Shift): boolean {
    const { materialType, materialSite, jobSite, showShiftsWithoutTimeCards, searchQuery } = this.screen;
    const { jobScheduleShift, trailer, tractor } = shift;
    const plan = planOf(shift);
    const texts = [
      formatJobName(plan),
      shift.acceptedTrucker?.companyName,
      shift.sellerOperationsContact?.name,
      trailer?.number,
      tractor?.number,
    ];

    return (
      (showShiftsWithoutTimeCards === 'true' || shift.timeCards.length > 0) &&
      (!jobSite || jobScheduleShift?.jobSiteId === jobSite) &&
      (!materialSite ||
        !!plan?.jobProductionPlanMaterialSites.some((each) => each.materialSiteId === materialSite)) &&
      (!materialType ||
        !!plan?.jobProductionPlanMaterialTypes.some(
          ({ materialTypeId: id }) => id && descendsFrom({ id }, materialType, this.parentIdOf),
        )) &&
      containsText(joinPresent(texts, ' '), searchQuery)
    );
  }
}
