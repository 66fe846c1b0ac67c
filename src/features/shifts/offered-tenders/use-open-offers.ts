import { useService } from '@core/services/use-service';
import type { Loadable } from '@core/tasks/loadable';
import { waitUntil } from '@core/tasks/waits';
import { useComputedTask } from '@core/views/use-computed-task';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { sortByDate } from '@lib/dates/compare-dates';
import type { OfferedTender } from './records/offered-tender';
import { TruckerOfferedTenders } from './trucker-offered-tenders';

/** A trucker's unanswered offers, the earliest work first. They stay current while they are shown. */
export function useOpenOffers(truckerId: string): Loadable<OfferedTender[]> & { value: OfferedTender[] } {
  const { allOfferedTenders, fetchOfferedTendersTask } = useService(TruckerOfferedTenders);

  const load = useComputedTask(truckerId, function* (id) {
    // If a load is running, perhaps for another trucker, the task would ignore this one.
    yield* waitUntil(() => !fetchOfferedTendersTask.isRunning);
    yield* fetchOfferedTendersTask.perform(id);
  });
  useRefreshWhileShown(load);

  const ofTrucker = allOfferedTenders.filter((tender) => tender.truckerId === truckerId);
  const { isLoading, errors, retry } = load;

  return { value: sortByDate(ofTrucker, 'startAt'), isLoading, errors, retry };
}
