import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import type { TicketProps } from '@features/tickets/statuses/ticket-status';
import { formatKey } from '@lib/labels/key-labels';
import { sortBy } from '@lib/lists/sort-by';
import { joinPresent } from '@lib/text/join';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { Card } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { LoadedItems } from '@ui/states/loaded-items';
import { observer } from 'mobx-react-lite';

/** Lists the events that the sites recorded for this load. */
export const TicketSiteEvents = observer(function TicketSiteEvents({ ticket }: TicketProps) {
  const queryAll = useService(QueryAll);
  const formatDateTime = useFormatDateTime();
  const events = useComputedTask(ticket.id, function* (id) {
    const found = yield* queryAll.perform('site-event', { filter: { 'material-transaction': id } });

    return sortBy(found, 'eventAt');
  });

  return (
    <Card title="Site Events" icon="map-marker">
      <LoadedItems
        from={events}
        isInset
        empty={{ title: 'Nothing was recorded at the sites', isCompact: true }}
      >
        {(items) =>
          items.map((event) => (
            <CardRow key={event.id} label={formatDateTime(event.eventAt, 'LT', { timeZone: zoneOf(ticket) })}>
              {joinPresent([formatKey(event.eventType), formatKey(event.eventKind)], ' · ')}
            </CardRow>
          ))
        }
      </LoadedItems>
    </Card>
  );
});
