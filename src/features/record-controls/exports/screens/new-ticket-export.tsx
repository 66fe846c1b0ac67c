import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { Fetch } from '@data/persistence/fetch';
import { type Formatter, useFormatters } from '@features/record-controls/formatters/use-formatters';
import { dayBounds } from '@lib/dates/day-ranges';
import { countOf } from '@lib/text/pluralize';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { Card, CardBody } from '@ui/cards/card';
import { DateRangeFilter } from '@ui/dates/date-range-filter';
import { ServerErrors } from '@ui/errors/server-errors';
import { LoadedItems } from '@ui/states/loaded-items';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { CreateExport } from '../create-export';
import type { Export } from '../formatted-file';
import { FormatterOptions } from '../formatter-options';

const FORMATTER_TYPE = 'MaterialTransactionsExportFormatter';

interface Props {
  brokerId: string;
  afterSave: (created: Export) => void;
}

/** Puts the accepted tickets of some days through a formatter. */
export const NewTicketExport = observer(function NewTicketExport({ brokerId, afterSave }: Props) {
  const fetch = useService(Fetch);
  const zone = useService(NavHierarchy).branchTimeZoneId;
  const today = useService(DateTimeFormatter).today(zone);

  const [days, setDays] = useState({ startOn: today, endOn: today });
  const [selectedFormatter, setSelectedFormatter] = useState<Formatter>();
  const formatters = useFormatters({ brokerId, formatterType: FORMATTER_TYPE });

  const filter = {
    broker: brokerId,
    status: 'accepted',
    ...dayBounds('transaction-at', days, zone),
  };
  const tickets = useComputedTask(filter, function* () {
    return (yield* fetch.idsForFilter('material-transaction', filter)).map((id) => ({ id }));
  });

  const current = tickets.current.value;

  return (
    <Card title="New Export">
      <LoadedItems
        from={formatters}
        empty={{
          title: 'No formatter for tickets',
          description: 'A formatter decides what the file looks like.',
          action: (
            <BtnLinkTo to="~organization-formatters" query={{ selectedFormatterType: FORMATTER_TYPE }}>
              Write a Formatter
            </BtnLinkTo>
          ),
        }}
      >
        {(organizationFormatters) => (
          <CardBody className="grid grid-cols-1 gap-4">
            <DateRangeFilter
              label="Tickets of"
              offersSingleDay
              className="sm:max-w-xs"
              hint={current ? countOf(current.length, 'accepted ticket') : tickets.isComputing && 'Counting…'}
              value={days}
              onChange={setDays}
            />
            <ServerErrors errors={tickets.errors} onRetry={tickets.retry} />

            <div className="flex flex-wrap items-end justify-between gap-4">
              <FormatterOptions {...{ organizationFormatters, selectedFormatter, setSelectedFormatter }} />
              <CreateExport
                modelName="material-transactions-export"
                selectedResources={current ?? []}
                {...{ selectedFormatter, afterSave }}
              />
            </div>
          </CardBody>
        )}
      </LoadedItems>
    </Card>
  );
});
