import type { RecordOf } from '@core/store/record-types';
import { useQueryAll } from '@data/loading/use-query-all';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { type Day, daysBetween } from '@lib/dates/day';
import { formatDay } from '@lib/dates/format-in-zone';
import { STANDING_STATUSES } from '@records/plans/status/plan-statuses';
import type { MaterialSite } from '@records/sites/material-site';
import { OnceNearView } from '@ui/scrolling/once-near-view';
import { LoadedItems } from '@ui/states/loaded-items';
import { observer } from 'mobx-react-lite';
import { ScheduleDay } from './schedule-day';

interface Props {
  startOn: Day;
  endOn: Day;
  sites: readonly MaterialSite[];
  isShowingSegments: boolean;
  isShowingSummaryTables: boolean;
}

const HEAD_HEIGHT = 200;
const JOB_HEIGHT = 55;

const INCLUDES = [
  'customer',
  'start-site',
  'job-production-plan-segments.material-type',
  'job-production-plan-segments.material-site',
  'job-production-plan-material-types.material-type',
  'job-production-plan-material-types.material-site',
  'job-production-plan-material-types.unit-of-measure',
  'job-production-plan-material-types.job-production-plan-material-type-quality-control-requirements.quality-control-classification',
].join(',');

/** Shows for each day which materials the coming plans take from some sites or deliver there. */
export const Schedule = observer(function Schedule(props: Props) {
  const { startOn, endOn, sites, isShowingSegments, isShowingSummaryTables } = props;
  const siteIds = sites.map(({ id }) => id);

  const plans = useQueryAll('job-production-plan', {
    ids: { 'material-site': siteIds },
    filter: { 'start-on-min': startOn, 'start-on-max': endOn, status: STANDING_STATUSES.text },
    include: INCLUDES,
  });
  useRefreshWhileShown(plans);

  return (
    <LoadedItems
      from={plans}
      empty={{
        icon: 'calendar-days',
        title: 'Nothing scheduled',
        description: `No plan needs these sites from ${formatDay(startOn, 'MMM D')} to ${formatDay(endOn, 'MMM D')}.`,
      }}
    >
      {(loaded: readonly RecordOf<'job-production-plan'>[]) => (
        <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-2 2xl:grid-cols-3">
          {daysBetween(startOn, endOn).map((day) => {
            const dayPlans = loaded.filter((plan) => plan.startOn === day);

            return (
              <OnceNearView
                key={day}
                height={HEAD_HEIGHT + (isShowingSegments ? dayPlans.length * JOB_HEIGHT : 0)}
              >
                <ScheduleDay
                  {...{ day, sites, isShowingSegments, isShowingSummaryTables }}
                  plans={dayPlans}
                />
              </OnceNearView>
            );
          })}
        </div>
      )}
    </LoadedItems>
  );
});
