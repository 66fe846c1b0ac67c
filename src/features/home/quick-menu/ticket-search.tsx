import { useService } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { sleep } from '@core/tasks/waits';
import { useTask } from '@core/views/use-task';
import { QueryAll } from '@data/loading/query-all';
import { Store } from '@data/store/store';
import { containsText } from '@lib/text/search';
import { Badge } from '@ui/badges/badge';
import { ServerErrors } from '@ui/errors/server-errors';
import { Switch } from '@ui/inputs/switch';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { observer } from 'mobx-react-lite';
import { useEffect, useState } from 'react';
import { RecordSearch } from '../fast-menu/record-search';
import { searchKind } from '../fast-menu/search-kinds';

const MIN_LENGTH = 4;
const TYPING_PAUSE_MS = 1000;
const TYPE = 'quick-menu.search.material-transaction';

/** Lists the tickets whose number contains the typed text. Void tickets are left out unless the user asks for them. */
export const TicketSearch = observer(function TicketSearch({ text }: { text: string }) {
  const store = useService(Store);
  const queryAll = useService(QueryAll);
  const search = useService(RecordSearch);
  const [isShowingVoided, setShowingVoided] = useState(false);

  const searchTask = useTask(
    { policy: 'restartable', captureErrors: true },
    function* (number: string): Flow {
      if (number.length < MIN_LENGTH || number.includes(' ')) return;
      yield* sleep(TYPING_PAUSE_MS);

      const loadedIds = search.loadedIds('material-transaction', number);
      yield* queryAll.perform(TYPE, {
        filter: {
          'ticket-number': number,
          status: 'all',
          ...(loadedIds.length > 0 && { 'not-id': loadedIds.join(',') }),
        },
        include: searchKind('material-transaction').include,
      });
    },
  );
  const { start } = searchTask;
  useEffect(() => start(text), [start, text]);

  const tickets = store
    .peekAll(TYPE)
    .filter((ticket) => text && containsText(ticket.title, text) && (isShowingVoided || !ticket.isVoid));

  return (
    <section aria-label="Tickets" className="border-t pt-3">
      <Switch label="Show void tickets" value={isShowingVoided} onChange={setShowingVoided} />
      <ServerErrors errors={searchTask.serverErrors} />
      <List aria-label="Tickets" size="sm">
        {tickets.map((ticket) => (
          <ListItem
            key={ticket.id}
            link={ticket.link}
            title={ticket.title}
            subtitle={ticket.subtitle}
            aside={ticket.isVoid && <Badge tone="red">Void</Badge>}
          />
        ))}
      </List>
      <output className="text-sm text-ink-muted">
        {searchTask.isRunning
          ? 'Searching...'
          : tickets.length === 0 &&
            searchTask.serverErrors.length === 0 &&
            (text.length < MIN_LENGTH ? 'Type a ticket number' : 'No tickets found')}
      </output>
    </section>
  );
});
