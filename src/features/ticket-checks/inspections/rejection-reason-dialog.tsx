import { refusal } from '@core/errors/server-error';
import { useService } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { useComputedTask } from '@core/views/use-computed-task';
import { Store } from '@data/store/store';
import { LoadingDialog } from '@ui/overlays/loading-dialog';
import { observer } from 'mobx-react-lite';
import { RejectionDialog } from './rejection-dialog';
import type { InspectedLoad } from './staged-work';

/** Edits a rejection on a screen that has not loaded its ticket. The ticket is found through the inspection. */
export const RejectionReasonDialog = observer(function RejectionReasonDialog({
  rejectionId,
  onClose,
}: {
  rejectionId: string;
  onClose: () => void;
}) {
  const store = useService(Store);

  const load = useComputedTask(rejectionId, function* (id): Flow<InspectedLoad> {
    const type = 'material-transaction-inspection-rejection';
    const rejection = store.peek(type, id) ?? (yield* store.find(type, id));
    const inspection = yield* rejection.load('materialTransactionInspection');
    const ticket = inspection && (yield* inspection.load('materialTransaction'));
    if (!ticket) throw refusal('The ticket of this rejection no longer exists.');

    return { id: ticket.id, tons: yield* ticket.loadTons() };
  });

  return load.value ? (
    <RejectionDialog load={load.value} onClose={onClose} />
  ) : (
    <LoadingDialog title="Reject Tons" from={load} onClose={onClose} />
  );
});
