import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { Store } from '@data/store/store';
import { BranchPicker } from '@features/record-controls/pickers/organization-pickers';
import { sortByDescending } from '@lib/lists/sort-by';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { Badge } from '@ui/badges/badge';
import { BtnGrp } from '@ui/buttons/btn-grp';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { PageLayout } from '@ui/page/page-layout';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';

const TYPE = 'raw-material-transaction-import-result';

const OUTCOMES = [
  { value: 'all', label: 'All' },
  { value: 'failed', label: 'With errors' },
  { value: 'succeeded', label: 'Without errors' },
] as const;

type Outcome = (typeof OUTCOMES)[number]['value'];

/** The server's runs of ticket imports, newest first. */
export const ImportResultsView = observer(function ImportResultsView() {
  const queryAll = useService(QueryAll);
  const store = useService(Store);
  const formatDateTime = useFormatDateTime();
  const [brokerId, setBrokerId] = useState<string | null>(null);
  const [outcome, setOutcome] = useState<Outcome>('all');
  const hasErrors = outcome === 'all' ? undefined : outcome === 'failed';

  const loaded = useComputedTask({ broker: brokerId ?? undefined, hasErrors }, function* (filter) {
    return yield* queryAll.perform(TYPE, { filter, include: 'source,broker', sort: '-ended-at' });
  });
  useRefreshWhileShown(loaded);

  const results = store
    .peekAll(TYPE)
    .filter((result) => result.sourceId && (!brokerId || result.brokerId === brokerId))
    .filter((result) => hasErrors === undefined || result.hasErrors === hasErrors);

  return (
    <PageLayout
      title="Ticket Imports"
      subtitle="How each plant's tickets were last read"
      icon="download"
      toolbar={
        <div className="flex flex-wrap items-end gap-2">
          <BranchPicker
            label="Branch"
            isLabelHidden
            isClearable
            blankLabel="All branches"
            className="w-60"
            value={brokerId}
            onChange={setBrokerId}
          />
          <BtnGrp aria-label="Outcome" options={OUTCOMES} selected={outcome} onSelect={setOutcome} />
        </div>
      }
    >
      <LoadedList
        aria-label="Imports"
        from={loaded}
        items={sortByDescending(results, 'endedAt')}
        empty={{
          icon: 'download',
          title: 'No such imports',
          description: 'A plant that sends its own tickets shows here after each import.',
        }}
      >
        {({ source, broker, endedAt, hasErrors: hasFailed }) => (
          <ListItem
            title={source?.isA('material-supplier') ? source.companyName : source?.name}
            subtitle={<Facts of={[broker?.companyName, formatDateTime(endedAt, 'lll')]} />}
            aside={hasFailed ? <Badge tone="red">Errors</Badge> : <Badge tone="green">Complete</Badge>}
          />
        )}
      </LoadedList>
    </PageLayout>
  );
});
