import { useApp, useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { loadStillGoingOn } from '@features/plans/summary/still-going-on';
import { LeftOutNotice } from '@features/record-controls/also-waiting/left-out-notice';
import { addDays, type Day } from '@lib/dates/day';
import { formatJobName } from '@lib/labels/job-labels';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { FailedPart } from '@ui/states/failed-part';
import { observer } from 'mobx-react-lite';

interface Props {
  siteIds: readonly string[];
  /** The day on show. */
  day: Day;
  onShow: (day: Day) => void;
}

/** Above a plant's today: last night's jobs that still go on. They belong to the day before, with all their loads. */
export const NightJobs = observer(function NightJobs({ siteIds, day, onShow }: Props) {
  const app = useApp();
  const { today } = useService(NavHierarchy);

  const loading = useComputedTask([day === today ? siteIds.join(',') : '', today], function* ([sites]) {
    // A blank filter would bring everybody's plans.
    return sites ? yield* loadStillGoingOn(app, { 'material-site': sites }) : [];
  });
  useRefreshWhileShown(loading, { every: 5 * 60_000 });
  const jobs = loading.current.value ?? [];

  return (
    <>
      <FailedPart heading="The night's work could not be loaded" from={loading} />
      {jobs.length > 0 && (
        <LeftOutNotice onShow={() => onShow(addDays(today, -1))}>
          Also at work now: {jobs.map(formatJobName).join(', ')}.
        </LeftOutNotice>
      )}
    </>
  );
});
