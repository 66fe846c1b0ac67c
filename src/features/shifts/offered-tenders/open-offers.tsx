import { useService } from '@core/services/use-service';
import { waitUntil } from '@core/tasks/waits';
import { useComputedTask } from '@core/views/use-computed-task';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { sortByDate } from '@lib/dates/compare-dates';
import { ServerErrors } from '@ui/errors/server-errors';
import { observer } from 'mobx-react-lite';
import { OfferedTenderCard } from './offered-tender-card';
import { TruckerOfferedTenders } from './trucker-offered-tenders';

interface Props {
  truckerId: string;
  afterSave?: () => void;
}

/** A trucker's unanswered offers, the earliest work first. It draws nothing while there are none. */
export const OpenOffers = observer(function OpenOffers({ truckerId, afterSave }: Props) {
  const { allOfferedTenders, fetchOfferedTendersTask } = useService(TruckerOfferedTenders);

  const load = useComputedTask(truckerId, function* (id) {
    // A refresh that is under way may be another trucker's, and would drop this one.
    yield* waitUntil(() => !fetchOfferedTendersTask.isRunning);
    yield* fetchOfferedTendersTask.perform(id);
  });
  useRefreshWhileShown(load);

  const tenders = allOfferedTenders.filter((tender) => tender.truckerId === truckerId);
  if (load.errors.length > 0 && tenders.length === 0)
    return (
      <ServerErrors heading="The open offers could not be loaded" errors={load.errors} onRetry={load.retry} />
    );

  return (
    tenders.length > 0 && (
      <section aria-label="Open offers" className="grid grid-cols-1 items-start gap-3 md:grid-cols-2">
        <h2 className="col-span-full font-semibold">Open offers ({tenders.length})</h2>
        {sortByDate(tenders, 'startAt').map((tender) => (
          <OfferedTenderCard key={tender.id} tender={tender} afterSave={afterSave} />
        ))}
      </section>
    )
  );
});
