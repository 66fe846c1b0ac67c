import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { Fetch } from '@data/persistence/fetch';
import { dayBounds } from '@lib/dates/day-ranges';
import { countOf } from '@lib/text/pluralize';
import type { Maybe } from '@lib/values/presence';
import { FlashMessages } from '@platform/flash/flash-messages';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { Card } from '@ui/cards/card';
import { DateRangeFilter } from '@ui/dates/date-range-filter';
import { Checkbox } from '@ui/inputs/checkbox';
import { FailedPart } from '@ui/states/failed-part';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { Export } from '../formatted-file';
import { NewExport, noFormatterYet } from '../new-export';

const TICKETS_PER_REQUEST = 100;
const FORMATTER_TYPE = 'MaterialTransactionsExportFormatter';

interface Props {
  brokerId: string;
  afterSave: (created: Export) => void;
}

/** Exports the accepted tickets of some days with a formatter. Voided tickets count nowhere, so it leaves them out. */
export const NewTicketExport = observer(function NewTicketExport({ brokerId, afterSave }: Props) {
  const fetch = useService(Fetch);
  const queryAll = useService(QueryAll);
  const zone = useService(NavHierarchy).branchTimeZoneId;
  const today = useService(DateTimeFormatter).today(zone);

  const [days, setDays] = useState({ startOn: today, endOn: today });
  const [leavesOutExported, setLeavesOutExported] = useState(false);

  const filter = {
    broker: brokerId,
    status: 'accepted',
    ...dayBounds('transaction-at', days, zone),
  };
  const tickets = useComputedTask(filter, function* () {
    const ids = yield* fetch.idsForFilter('material-transaction', filter);
    // A ticket that was never voided may have no such value. So this asks for the voided ones.
    const voidedIds = new Set(
      yield* fetch.idsForFilter('material-transaction', { ...filter, 'is-voided': true }),
    );

    return ids.filter((id) => !voidedIds.has(id)).map((id) => ({ id }));
  });

  const current = tickets.current.value;

  return (
    <Card title="New Export">
      <NewExport
        modelName="material-transactions-export"
        formatterType={FORMATTER_TYPE}
        selectedResources={current ?? []}
        loadAgain={function* (formatter) {
          tickets.retry();
          const found = yield* tickets.wait();
          return found?.length && leavesOutExported
            ? yield* notExported(queryAll, found, { brokerId, formatter })
            : found;
        }}
        empty={noFormatterYet(FORMATTER_TYPE, 'No formatter for tickets')}
        {...{ brokerId, afterSave }}
      >
        <DateRangeFilter
          label="Tickets of"
          offersSingleDay
          className="sm:max-w-xs"
          hint={current ? countOf(current.length, 'accepted ticket') : tickets.isComputing && 'Counting…'}
          value={days}
          onChange={setDays}
        />
        <Checkbox
          label="Leave out tickets that are in a file of the same format already"
          value={leavesOutExported}
          onChange={setLeavesOutExported}
        />
        <FailedPart from={tickets} />
      </NewExport>
    </Card>
  );
});

/**
 * Returns the tickets that are in no file of this format yet. Some tickets of a day are accepted only after its first file was made. If a
 * second one had them all, the others would be billed twice. Files of other formats are for other systems, so they do not count.
 */
function* notExported(
  queryAll: QueryAll,
  tickets: readonly { id: string }[],
  { brokerId, formatter }: { brokerId: string; formatter: Maybe<{ id: string }> },
) {
  const found: { id: string }[] = [];
  let remaining = tickets;

  while (remaining.length > 0) {
    const asked = remaining.slice(0, TICKETS_PER_REQUEST);
    const files = yield* queryAll.perform('material-transactions-export', {
      filter: {
        organization: `Broker|${brokerId}`,
        materialTransactions: asked.map(({ id }) => id).join(','),
      },
      include: 'material-transactions,organization-formatter',
      fields: {
        'material-transactions-exports': 'status,material-transactions,organization-formatter',
        'material-transactions': 'status',
        'organization-formatters': 'description',
      },
    });
    const exportedIds = new Set(
      files
        .filter((file) => file.status !== 'not_processed' && file.organizationFormatterId === formatter?.id)
        .flatMap((file) => file.idsOf('materialTransactions')),
    );

    found.push(...asked.filter(({ id }) => !exportedIds.has(id)));
    // A file has most tickets of its day, so this need not ask for each of them.
    remaining = remaining.slice(asked.length).filter(({ id }) => !exportedIds.has(id));
  }

  if (found.length === 0)
    queryAll.use(FlashMessages).info('All of these tickets are in a file of this format already.');
  return found;
}
