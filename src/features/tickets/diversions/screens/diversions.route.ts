import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import { pagedModelTask } from '@data/paging/paged-model-task';
import type { IncludeTree } from '@data/records/includes';
import { addDays, type Day, validDay } from '@lib/dates/day';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { requireBranchMember } from '@session/guards/guards';
import { hideSidebar } from '@session/layout/sidebar';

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

export class DiversionsScreen extends Screen<DiversionsRoute> {
  @queryParam({ as: 'new-delivery-date-min', refreshModel: true, replace: true })
  accessor newDeliveryDateMin = '';
  @queryParam({ as: 'new-delivery-date-max', refreshModel: true, replace: true })
  accessor newDeliveryDateMax = '';

  get days(): { startOn: Day; endOn: Day } {
    const today = this.use(DateTimeFormatter).today();
    const { newDeliveryDateMin: min, newDeliveryDateMax: max } = this;

    return {
      startOn: validDay(min) ?? addDays(today, -DAYS_AROUND),
      endOn: validDay(max) ?? addDays(today, DAYS_AROUND),
    };
  }

  readonly setDateRange = ({ startOn, endOn }: { startOn: Day; endOn: Day }): void => {
    this.newDeliveryDateMin = startOn;
    this.newDeliveryDateMax = endOn;
  };
}

export class DiversionsRoute extends Route {
  override screen = this.screenState(DiversionsScreen);
  override behaviours = [requireBranchMember(), hideSidebar()];

  override modelTask = pagedModelTask(this, 'material-transaction-diversion', () => ({
    filter: {
      broker: this.param('branch_id'),
      new_delivery_date_min: this.screen.days.startOn,
      new_delivery_date_max: this.screen.days.endOn,
    },
    include: INCLUDES,
    sort: '-new-delivery-date',
    page: { limit: PAGE_SIZE },
  }));
}
