import { isSameValue } from '@core/reactive/is-same-value';
import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { useComputedTask } from '@core/views/use-computed-task';
import { useTask } from '@core/views/use-task';
import { QueryAll } from '@data/loading/query-all';
import { asShown, recheck } from '@data/persistence/recheck';
import { toTheEnd } from '@data/persistence/to-the-end';
import { CostCodeAllocationForm } from '@features/record-controls/cost-code-allocations/cost-code-allocation-form';
import { countOf } from '@lib/text/pluralize';
import { AlertBox } from '@ui/alerts/alert-box';
import { Btn } from '@ui/buttons/btn';
import { FailedPart } from '@ui/states/failed-part';
import { observer } from 'mobx-react-lite';

type Ticket = RecordOf<'material-transaction'>;

const costCodesOf = ({ materialTransactionCostCodeAllocation: allocation }: Ticket) =>
  allocation?.costCodeIdsViaDetails ?? [];

interface Props {
  planId: string;
  materialTypeId: string;
  costCodeId: string;
}

/** A new default cost code applies only to future tickets. This offers to change the existing tickets, too. */
export const TicketReallocation = observer(function TicketReallocation({
  planId,
  materialTypeId,
  costCodeId,
}: Props) {
  const queryAll = useService(QueryAll);

  const load = (id: string) =>
    queryAll.perform('material-transaction', {
      filter: { 'job-production-plan': id },
      include: 'material-type,material-transaction-cost-code-allocation.material-transaction',
      sort: 'transaction-at,id',
    });
  const tickets = useComputedTask(planId, load);

  const matching = (tickets.value ?? []).filter((ticket) => ticket.materialTypeId === materialTypeId);
  const notAllocated = matching.filter((ticket) => !costCodesOf(ticket).includes(costCodeId));

  const splitCount = notAllocated.filter(
    (ticket) => (ticket.materialTransactionCostCodeAllocation?.details.length ?? 0) > 1,
  ).length;

  function* allocateAll(): Flow {
    const suited = yield* recheck(queryAll, asShown(notAllocated, costCodesOf), {
      noun: 'ticket',
      *load(ids): Flow<Ticket[]> {
        return (yield* load(planId)).filter(({ id }) => ids.includes(id));
      },
      whyNot: (ticket, before) => !isSameValue(costCodesOf(ticket), before) && 'charged to another cost code',
    });
    if (suited.length === 0) return;

    const form = new CostCodeAllocationForm(queryAll.app, {
      subjectModelName: 'material-transaction',
      subjectIds: suited.map(({ id }) => id),
      nameOf: (id) =>
        `Ticket ${suited.find((ticket) => ticket.id === id)?.ticketNumber ?? 'without a number'}`,
    });

    form.addSelectedCostCodeToDetails(costCodeId);
    yield* form.saveTask.perform();
  }

  const allocateAllTask = useTask({ policy: 'drop' }, function* (): Flow {
    yield* toTheEnd(queryAll, allocateAll);
    tickets.retry();
  });

  if (tickets.errors.length > 0) return <FailedPart from={tickets} />;
  if (matching.length === 0) return null;

  if (notAllocated.length === 0 && allocateAllTask.isIdle) {
    return <p className="text-ink-muted">All of this material’s tickets are charged to this cost code.</p>;
  }

  return (
    <AlertBox
      icon="ticket"
      actions={
        <Btn size="sm" isPending={allocateAllTask.isRunning} onClick={allocateAllTask.start}>
          Allocate All
        </Btn>
      }
    >
      Not charged to this cost code: {notAllocated.length} of {countOf(matching.length, 'ticket')}.
      {splitCount > 0 && ` “Allocate All” also replaces the split of ${countOf(splitCount, 'ticket')}.`}
    </AlertBox>
  );
});
