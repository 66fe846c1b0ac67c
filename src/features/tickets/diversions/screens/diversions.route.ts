import { Route } from '@core/router/route';
import { pagedModelTask } from '@data/paging/paged-model-task';
import type { IncludeTree } from '@data/records/includes';
import { addDays } from '@lib/dates/day';
import { hideSidebar } from '@session/layout/sidebar';
import { reportScreen } from '@ui/reports/report-screen';

const DAYS_AROUND = 5;
const PAGE_SIZE = 15;

const INCLUDES: IncludeTree = [
  {
    'material-transaction': [
      { 'material-site': ['material-supplier'] },
      { trip: ['origin', 'destination'] },
      { 'material-unit-of-measure-quantities': ['unit-of-measure'] },
      'job-production-plan',
    ],
  },
  { 'new-job-site': ['customer'] },
  'created-by',
  'broker',
];

class DiversionsScreen extends reportScreen({
  default: (today) => ({ startOn: addDays(today, -DAYS_AROUND), endOn: addDays(today, DAYS_AROUND) }),
  offersSingleDay: true,
  as: ['new-delivery-date-min', 'new-delivery-date-max'],
  label: 'New delivery date',
}) {}

export class DiversionsRoute extends Route {
  override screen = this.screenState(DiversionsScreen);
  override behaviours = [hideSidebar()];

  override modelTask = pagedModelTask(this, 'material-transaction-diversion', () => ({
    filter: {
      broker: this.param('branch_id'),
      new_delivery_date_min: this.screen.period.startOn,
      new_delivery_date_max: this.screen.period.endOn,
    },
    include: INCLUDES,
    sort: '-new-delivery-date',
    page: { limit: PAGE_SIZE },
  }));
}
