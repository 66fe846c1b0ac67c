import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { Fetch } from '@data/persistence/fetch';
import { dayBounds } from '@lib/dates/day-ranges';
import { countOf } from '@lib/text/pluralize';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { Card } from '@ui/cards/card';
import { DateRangeFilter } from '@ui/dates/date-range-filter';
import { FailedPart } from '@ui/states/failed-part';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { Export } from '../formatted-file';
import { NewExport, noFormatterYet } from '../new-export';

const FORMATTER_TYPE = 'MaterialTransactionsExportFormatter';

interface Props {
  brokerId: string;
  afterSave: (created: Export) => void;
}

/** Exports the accepted tickets of some days with a formatter. Voided tickets count nowhere, so it leaves them out. */
export const NewTicketExport = observer(function NewTicketExport({ brokerId, afterSave }: Props) {
  const fetch = useService(Fetch);
  const zone = useService(NavHierarchy).branchTimeZoneId;
  const today = useService(DateTimeFormatter).today(zone);

  const [days, setDays] = useState({ startOn: today, endOn: today });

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
        loadAgain={() => {
          tickets.retry();
          return tickets.wait();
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
        <FailedPart from={tickets} />
      </NewExport>
    </Card>
  );
});
