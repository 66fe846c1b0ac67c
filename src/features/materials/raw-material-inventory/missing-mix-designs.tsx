import { useApp } from '@core/services/use-service';
import type { Loadable } from '@core/tasks/loadable';
import { useComputedTask } from '@core/views/use-computed-task';
import { useQueryAll } from '@data/loading/use-query-all';
import { uniqBy } from '@lib/lists/uniq';
import { countOf } from '@lib/text/pluralize';
import { compact } from '@lib/values/presence';
import type { MaterialTransaction } from '@records/tickets/material-transaction';
import { Card } from '@ui/cards/card';
import { ServerErrors } from '@ui/errors/server-errors';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { LoadedItems } from '@ui/states/loaded-items';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { loadTicketsWithoutDesign, type TicketScope, zoneOfScope } from './load-tickets';

/** Lists the tickets that need a mix design and have none. The summary cannot count them. */
export const TicketsMissingMixDesigns = observer(function TicketsMissingMixDesigns(scope: TicketScope) {
  const { startOn, endOn, supplierId, siteId } = scope;
  const app = useApp();
  const zone = zoneOfScope(app, { siteId });
  const [tickets, setTickets] = useState<readonly MaterialTransaction[]>([]);

  const load = useComputedTask({ startOn, endOn, supplierId, siteId, zone }, function* (asked) {
    yield* loadTicketsWithoutDesign(app, asked, setTickets);
    return true;
  });
  const types = uniqBy(compact(tickets.map(({ materialType }) => materialType)), 'id');

  // If a later week fails, the tickets of the earlier weeks stay.
  const found: Loadable<typeof types> = {
    value: types,
    isLoading: load.isComputing,
    errors: types.length > 0 ? [] : load.errors,
    retry: load.retry,
  };
  // Most plants have no such tickets. So the card appears only if there are some, or if the search failed.
  if (tickets.length === 0 && !load.task.lastCompleted?.isError) return null;

  return (
    <Card title="Tickets without a mix design">
      <LoadedItems from={found} empty={{ title: 'None' }}>
        {(items) => (
          <List aria-label="Tickets without a mix design">
            {items.map((type) => {
              const ofType = tickets.filter(({ materialTypeId }) => materialTypeId === type.id);

              return (
                <ListItem
                  key={type.id}
                  link={{ to: '~material-types.show', params: { material_type_id: type.id } }}
                  title={type.displayName || type.name}
                  subtitle={compact(ofType.map(({ ticketNumber }) => ticketNumber)).join(', ')}
                  aside={countOf(ofType.length, 'ticket')}
                />
              );
            })}
          </List>
        )}
      </LoadedItems>
      {tickets.length > 0 && <ServerErrors errors={load.errors} />}
    </Card>
  );
});

export const TypesMissingMixDesigns = observer(function TypesMissingMixDesigns({
  supplierId,
}: {
  supplierId: string;
}) {
  const types = useQueryAll('material-type', {
    filter: { 'material-supplier': supplierId, missing_required_mix_design: true },
    include: 'material-supplier,material-supplier.broker',
  });

  return (
    <Card title="Material types without a mix design">
      <LoadedItems
        from={types}
        empty={{ title: 'Every type that needs a mix design has one', isCompact: true }}
      >
        {(items) => (
          <List aria-label="Material types without a mix design">
            {items.map((type) => (
              <ListItem
                key={type.id}
                link={{ to: '~material-types.show', params: { material_type_id: type.id } }}
                title={type.displayName || type.name}
                subtitle={type.ancestry}
              />
            ))}
          </List>
        )}
      </LoadedItems>
    </Card>
  );
});
