import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { Store } from '@data/store/store';
import { addDays, type Day } from '@lib/dates/day';
import { formatJobLabel } from '@lib/labels/job-labels';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { laborerReferenceOf } from '@records/crews/laborer-reference';
import { isCalledOff } from '@records/plans/status/is-called-off';
import { zoneOf } from '@records/zones/zone-of';
import { SessionUser } from '@session/user/session-user';
import { AlertBox } from '@ui/alerts/alert-box';
import { observer } from 'mobx-react-lite';
import { LONGEST_MOVE_DAYS } from '../put-off-shifts';
import { CalledOffJob } from './called-off-job';

/** Tells a member of the crew which of this day's jobs were moved to a later day. */
export const PutOffJobs = observer(function PutOffJobs({ date }: { date: Day }) {
  const store = useService(Store);
  const formatWhen = useFormatWhen();
  const { userId, isLaborer } = useService(SessionUser);

  const loadingPlaces = useComputedTask({ user: isLaborer ? userId : null, date }, function* (key) {
    const resource = yield* laborerReferenceOf(store, key.user);
    if (!resource) return [];

    return yield* store.use(QueryAll).perform('put-off-places.labor-requirement', {
      filter: {
        resource,
        'start-on-effective-min': key.date,
        'start-on-effective-max': addDays(key.date, LONGEST_MOVE_DAYS),
      },
      include: 'job-production-plan.job-production-plan-status-changes',
      meta: { job_production_plan: 'version_changes' },
    });
  });
  useRefreshWhileShown(loadingPlaces, { every: 5 * 60_000 });

  // Rain can move all days of a job. Then the work of the day before is on this day now, so the crew needs no notice.
  const jobsOfDay = loadingPlaces.value?.flatMap(({ jobProductionPlan: plan }) =>
    plan?.startOn === date && !isCalledOff(plan) ? formatJobLabel(plan) : [],
  );

  return loadingPlaces.value?.map((place) => {
    const { id, jobProductionPlan: plan, startAtEffective } = place;
    if (!plan?.hasLeft(date) || jobsOfDay?.includes(formatJobLabel(plan))) return null;

    return isCalledOff(plan) ? (
      <CalledOffJob key={id} plan={plan} />
    ) : (
      <AlertBox
        key={id}
        title={
          <>
            {formatJobLabel(plan)} was moved to{' '}
            {formatWhen(startAtEffective ?? plan.startOn, { timeZone: zoneOf(place) })}
          </>
        }
      />
    );
  });
});
