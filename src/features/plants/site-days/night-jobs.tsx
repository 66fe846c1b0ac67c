import { useService } from '@core/services/use-service';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { useStillGoingOn } from '@features/plans/summary/use-still-going-on';
import { LeftOutNotice } from '@features/record-controls/also-waiting/left-out-notice';
import { addDays, type Day } from '@lib/dates/day';
import { formatJobName } from '@lib/labels/job-labels';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { FailedPart } from '@ui/states/failed-part';
import { observer } from 'mobx-react-lite';

interface Props {
  siteIds: readonly string[];
  /** The day that the page shows. */
  day: Day;
  onShow: (day: Day) => void;
}

/** Shows a notice that names last night's jobs while they are still going on. All their loads belong to the day before. */
export const NightJobs = observer(function NightJobs({ siteIds, day, onShow }: Props) {
  const { today } = useService(NavHierarchy);

  // Without sites, this sends no request, because a blank filter would return the plans of all sites.
  const loading = useStillGoingOn(siteIds.length > 0 ? day : null, { 'material-site': siteIds.join(',') });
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
