import { Route } from '@core/router/route';
import { queryParam } from '@core/router/screen';
import type { Flow } from '@core/tasks/run';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import type { Query } from '@data/server/query';
import { Server } from '@data/server/server';
import { recordFilters } from '@features/record-controls/pickers/record-filters';
import type { Day } from '@lib/dates/day';
import { sortBy } from '@lib/lists/sort-by';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { fullWidth } from '@session/layout/container';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { BranchRoute } from '@session/perspectives/branch-route';
import { filteredScreen } from '@ui/filters/filtered-screen';
import type { LocatorPlan } from '../records/locator-plan';

const QUERY: Query = {
  sort: 'start-time,id',
  include: [
    'broker',
    { customer: ['broker'] },
    { 'job-site': ['customer'] },
    'start-site',
    'actual-supply-demand-balance',
    { 'job-production-plan-material-types': ['material-site', 'material-type', 'unit-of-measure'] },
    { 'job-production-plan-material-sites': ['material-site'] },
    { 'job-production-plan-segments': ['material-site'] },
    { 'job-production-plan-trailer-classifications': ['trailer-classification'] },
    {
      'tender-job-schedule-shifts': [
        'tender',
        'accepted-trucker',
        'seller-operations-contact',
        'service-events',
        'time-cards',
        'time-card-pre-approval',
        // A driver's other shift may be on a plan that is complete, or of another branch.
        { 'trucker-shift-set': ['tender-job-schedule-shifts'] },
        { 'job-schedule-shift': ['start-site'] },
        { trailer: ['trailer-classification'] },
        {
          trips: [
            'origin',
            'destination',
            { 'material-transactions': [{ 'material-unit-of-measure-quantities': ['unit-of-measure'] }] },
          ],
        },
      ],
    },
  ],
  meta: { job_production_plan_segment: 'net_productive_cycle_minutes' },
};

export class JobsLocatorScreen extends filteredScreen({
  trailerClassifications: recordFilters.trailerClassification({
    label: 'Trailers',
    as: 'trailerClassifications',
    sentAs: 'trailer_classification_or_equivalent',
    isMultiple: true,
  }),
}) {
  @queryParam({ refreshModel: true, replace: true }) accessor startOn = '';

  get day(): Day {
    return this.use(DateTimeFormatter).dayOrToday(this.startOn, this.use(NavHierarchy).branchTimeZoneId);
  }

  chooseDay = (day: Day): void => {
    const nav = this.use(NavHierarchy);
    this.startOn = nav.unlessToday(day, this.startOn, nav.branchTimeZoneId);
  };
}

export class JobsLocatorRoute extends Route {
  override screen = this.screenState(JobsLocatorScreen);
  override behaviours = [fullWidth()];

  override modelTask = modelTask(this, function* (): Flow<LocatorPlan[]> {
    // Which day is today depends on the branch's time zone.
    yield* this.enclosing(BranchRoute).modelTask.wait();

    const plans = yield* this.use(QueryAll).perform('jobs-locator.job-production-plan', {
      ...QUERY,
      filter: {
        broker: this.param('branch_id'),
        start_on: this.screen.day,
        status: 'approved',
        ...this.screen.filter,
      },
    });

    // The store may have kept these plans since the user was last here.
    const now = this.use(Server).now();
    for (const plan of plans) plan.now = now;

    return sortBy(plans, (plan) => plan.startAt?.getTime());
  });
}
