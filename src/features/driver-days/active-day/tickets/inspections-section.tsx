import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { rereadOthers } from '@data/loading/reread-others';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { Store } from '@data/store/store';
import { SITE_EVENT_META } from '@records/shifts/site-event';
import { inspectionOf } from '@records/tickets/inspection-of';
import { Btn } from '@ui/buttons/btn';
import { ServerErrors } from '@ui/errors/server-errors';
import { List } from '@ui/lists/list';
import { onDemand } from '@ui/loading/on-demand';
import { useHasBeen } from '@ui/motion/use-has-been';
import { FailedPart } from '@ui/states/failed-part';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useState } from 'react';
import type { DayShiftProps } from '../active-day';
import { proofsOfDelivery } from './proofs-of-delivery';
import { TicketItem, totalsOf } from './ticket-item';

const TicketInspection = onDemand(async () => (await import('./ticket-inspection')).TicketInspection, null);

const INSPECTION_INCLUDES = [
  'file-attachments',
  'file-attachments.created-by',
  'material-transaction',
  'material-transaction-inspection-rejections',
  'material-transaction-inspection-rejections.material-transaction-inspection',
  'created-by',
  'changed-by',
  'delivery-site',
  'job-production-plan',
];

/** A shift's tickets. Those that need the driver always show; the others on request. */
export const InspectionsSection = observer(function InspectionsSection({ day, shift }: DayShiftProps) {
  const store = useService(Store);
  const queryAll = useService(QueryAll);
  const [isShowingAll, setIsShowingAll] = useState(false);
  const tickets = day.ticketsOf([shift]);
  const isExpected = Boolean(shift.jobProductionPlan?.isDriverExpectingMaterialTransactionInspection);

  const fetched = useComputedTask(
    { ids: tickets.map(({ id }) => id).join(','), isExpected },
    function* ({ ids, isExpected }) {
      if (!ids) return false;

      if (isExpected)
        yield* queryAll.perform('material-transaction-inspection', {
          filter: { material_transaction: ids },
          include: INSPECTION_INCLUDES,
        });
      const returned = yield* queryAll.perform('site-event', {
        filter: { material_transaction: ids, event_type: 'start_work' },
        include: 'event-site,material-transaction',
        meta: SITE_EVENT_META,
      });
      // Another page may have loaded a proof that was deleted since. Then the driver has to add a new one.
      const shown = proofsOfDelivery(store, ids.split(','));
      yield* rereadOthers({ shown, returned }, (others) => queryAll.byIds('site-event', others));

      return true;
    },
  );
  useRefreshWhileShown(fetched);

  const { fetchTicketsTask } = day;
  const areEventsFetched = Boolean(fetched.value);
  const areInspectionsFetched = isExpected && areEventsFetched;
  const rejected = tickets.filter((ticket) => ticket.needsCorrecting);
  const uninspected = areInspectionsFetched ? tickets.filter(({ id }) => !inspectionOf(store, id)) : [];
  const diverted = tickets.filter(({ diversion }) => diversion);
  const open = tickets.filter((ticket) => [rejected, uninspected, diverted].flat().includes(ticket));

  const failure = (
    <ServerErrors
      heading="Tickets could not be loaded"
      errors={fetchTicketsTask.serverErrors}
      onRetry={fetchTicketsTask.start}
      className="m-gutter"
    />
  );
  if (tickets.length === 0) return failure;

  return (
    <section
      aria-label="Tickets of the shift"
      data-tone={
        rejected.length > 0 ? 'indigo' : uninspected.length + diverted.length > 0 ? 'yellow' : 'green'
      }
      className="divide-y border-l-3 border-l-tone"
    >
      <div className="flex min-h-11 items-center justify-between gap-x-3 px-gutter py-1">
        <p className="min-w-0 font-medium tabular-nums">{totalsOf(tickets)}</p>
        {open.length < tickets.length && (
          <Btn
            size="sm"
            variant="ghost"
            className="shrink-0"
            aria-expanded={isShowingAll}
            onClick={() => setIsShowingAll(!isShowingAll)}
          >
            {isShowingAll ? 'Show Fewer' : 'Show All'}
          </Btn>
        )}
      </div>
      {failure}
      <FailedPart from={fetched} className="m-gutter" />
      <List aria-label="Tickets" className="empty:hidden">
        {tickets.map((ticket) => (
          <Listed key={ticket.id} needsAttention={open.includes(ticket)} isAskedFor={isShowingAll}>
            <TicketItem day={day} ticket={ticket}>
              {areEventsFetched && <TicketInspection ticket={ticket} plan={shift.jobProductionPlan} />}
            </TicketItem>
          </Listed>
        ))}
      </List>
    </section>
  );
});

/** Shows a ticket that needs attention. It stays afterwards, so that the driver sees the result and no open form is lost. */
function Listed(props: { needsAttention: boolean; isAskedFor: boolean; children: ReactNode }) {
  return useHasBeen(props.needsAttention) || props.isAskedFor ? props.children : null;
}
