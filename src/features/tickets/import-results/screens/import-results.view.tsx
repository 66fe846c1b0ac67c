import { routeView } from '@core/router/route-view';
import { useService } from '@core/services/use-service';
import { useQueryAll } from '@data/loading/use-query-all';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { Store } from '@data/store/store';
import { sortByDescending } from '@lib/lists/sort-by';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { Badge } from '@ui/badges/badge';
import { ListFilters } from '@ui/filters/list-filters';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { PageLayout } from '@ui/page/page-layout';
import { Facts } from '@ui/text/facts';
import { ImportResultsRoute } from './import-results.route';

const TYPE = 'raw-material-transaction-import-result';

/** Lists the ticket imports of the server, newest first. */
export const ImportResultsView = routeView(ImportResultsRoute, ({ screen }) => {
  const store = useService(Store);
  const formatWhen = useFormatWhen();

  const loaded = useQueryAll(TYPE, { filter: screen.filter, include: 'source,broker', sort: '-ended-at' });
  useRefreshWhileShown(loaded);

  const results = store
    .peekAll(TYPE)
    .filter((result) => result.sourceId && (!screen.broker || result.brokerId === screen.broker))
    .filter((result) => !screen.hasErrors || String(result.hasErrors) === screen.hasErrors);

  return (
    <PageLayout
      title="Ticket Imports"
      subtitle="How each plant's tickets were last read"
      icon="download"
      toolbar={<ListFilters screen={screen} />}
    >
      <LoadedList
        aria-label="Imports"
        from={loaded.current}
        items={sortByDescending(results, 'endedAt')}
        empty={{
          icon: 'download',
          title: 'No such imports',
          description: 'A plant that sends its own tickets shows here after each import.',
        }}
      >
        {({ source, broker, endedAt, hasErrors }) => (
          <ListItem
            title={source?.name}
            subtitle={<Facts of={[broker?.companyName, formatWhen(endedAt)]} />}
            aside={hasErrors ? <Badge tone="red">Errors</Badge> : <Badge tone="green">Complete</Badge>}
          />
        )}
      </LoadedList>
    </PageLayout>
  );
});
