import { Route } from '@core/router/route';
import type { Flow } from '@core/tasks/run';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { recordFilters } from '@features/record-controls/pickers/record-filters';
import type { OfferedTender } from '@features/shifts/offered-tenders/records/offered-tender';
import { OFFERED_TENDER } from '@features/shifts/offered-tenders/trucker-offered-tenders';
import { addToDay, type Day, firstDayOf, lastDayOf } from '@lib/dates/day';
import { dayBounds } from '@lib/dates/day-ranges';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { BranchRoute } from '@session/perspectives/branch-route';
import { reportScreen } from '@ui/reports/report-screen';

const INCLUDES = [
  'buyer',
  'seller',
  'tender-job-schedule-shifts',
  'tender-job-schedule-shifts.job-schedule-shift',
  'tender-job-schedule-shifts.lineup-trailer-classification',
  'job',
  'job.job-site',
  'job.customer',
  'job.job-production-plan',
  'job.material-types',
  'job.material-sites',
  'job.trailer-classifications',
];

const trailingMonth = (today: Day) => ({ startOn: addToDay(today, { months: -1 }), endOn: today });

function presets(today: Day) {
  const monthsAgo = (months: number) => addToDay(firstDayOf('month', today), { months: -months });

  return [
    { label: 'This Month', ...trailingMonth(today) },
    { label: 'Last Month', startOn: monthsAgo(1), endOn: lastDayOf('month', monthsAgo(1)) },
    { label: 'Last 3 Months', startOn: monthsAgo(2), endOn: today },
  ];
}

class AcceptanceReportScreen extends reportScreen(
  { as: ['startOnMin', 'startOnMax'], default: trailingMonth, presets },
  { businessUnit: recordFilters.businessUnit({ as: 'businessUnit', sentAs: 'business_unit' }) },
) {}

export class AcceptanceReportRoute extends Route {
  override screen = this.screenState(AcceptanceReportScreen);

  override modelTask = modelTask(this, function* (): Flow<OfferedTender[]> {
    // The days begin and end in the branch's time zone, so the branch is loaded first.
    yield* this.enclosing(BranchRoute).modelTask.wait();

    return yield* this.use(QueryAll).perform(OFFERED_TENDER, {
      filter: {
        buyer: this.param('branch_id'),
        ...dayBounds('start-at', this.screen.period, this.use(NavHierarchy).branchTimeZoneId),
        'is-managed': true,
        ...this.screen.filter,
      },
      sort: '-created-at',
      include: INCLUDES,
    });
  });
}
