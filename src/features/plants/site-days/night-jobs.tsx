import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { SUMMARY_PLAN } from '@features/plans/summary/summary-query';
import { LeftOutNotice } from '@features/record-controls/also-waiting/left-out-notice';
import { isBefore } from '@lib/dates/compare-dates';
import { addDays, type Day } from '@lib/dates/day';
import { formatJobName } from '@lib/labels/job-labels';
import { Clock } from '@platform/clock/clock';
import { APPROVED_STATUSES } from '@records/plans/status/plan-statuses';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { FailedPart } from '@ui/states/failed-part';
import { observer } from 'mobx-react-lite';

interface Props {
  siteIds: readonly string[];
  /** The day on show. */
  day: Day;
  onShow: (day: Day) => void;
}

/** Above a plant's day: jobs that are at work now and belong to another day, with all their loads. */
export const NightJobs = observer(function NightJobs({ siteIds, day, onShow }: Props) {
  const queryAll = useService(QueryAll);
  const clock = useService(Clock);
  const { today, calendarDay } = useService(NavHierarchy);
  // Until four in the morning the next day's work may have begun, and then last night's may go on.
  const otherDay = calendarDay > today ? calendarDay : addDays(today, -1);

  const loading = useComputedTask(
    { sites: day === today ? siteIds.join(',') : '', startOn: otherDay },
    function* ({ sites, startOn }) {
      // A blank filter would bring everybody's plans.
      if (!sites) return [];

      const plans = yield* queryAll.perform(SUMMARY_PLAN, {
        filter: { 'start-on': startOn, 'material-site': sites, status: APPROVED_STATUSES.text },
        include: 'job-production-plan-segments',
        meta: { job_production_plan: 'span_hours' },
      });
      const now = clock.now();
      return plans.filter(({ startAt, plannedEnd }) => !isBefore(now, startAt) && isBefore(now, plannedEnd));
    },
  );
  useRefreshWhileShown(loading, { every: 5 * 60_000 });
  const jobs = loading.current.value ?? [];

  return (
    <>
      <FailedPart heading="The night's work could not be loaded" from={loading} />
      {jobs.length > 0 && (
        <LeftOutNotice onShow={() => onShow(otherDay)}>
          Also at work now: {jobs.map(formatJobName).join(', ')}.
        </LeftOutNotice>
      )}
    </>
  );
});
