import { useService } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { LeftOutNotice } from '@features/record-controls/also-waiting/left-out-notice';
import { addDays, type Day } from '@lib/dates/day';
import { formatJobName } from '@lib/labels/job-labels';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { FailedPart } from '@ui/states/failed-part';
import { observer } from 'mobx-react-lite';
import type { SummaryPlan } from './records/summary-plan';
import { useStillGoingOn } from './use-still-going-on';

interface Props {
  /** Selects the plans that concern the page. If it is null, no plans are loaded. */
  planFilter: Readonly<Record<string, string | undefined>> | null;
  /** Returns those of the jobs that the page shows on the day before. If it is left out, all are named. */
  narrow?: (jobs: SummaryPlan[]) => Flow<SummaryPlan[]>;
  /** The day that the page shows. */
  day: Day;
  onShow: (day: Day) => void;
}

/**
 * Shows a notice that names last night's jobs while they are still going on. All their loads and hours belong to the day before.
 */
export const NightJobs = observer(function NightJobs({ planFilter, narrow, day, onShow }: Props) {
  const { today } = useService(NavHierarchy);

  const loading = useStillGoingOn(planFilter && day, planFilter ?? {}, undefined, narrow);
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
