import { useService } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { fromPromise } from '@core/tasks/waits';
import { useComputedTask } from '@core/views/use-computed-task';
import { useTask } from '@core/views/use-task';
import { QueryAll } from '@data/loading/query-all';
import type { Party } from '@features/invoicing/lists/invoicing-party';
import { addDays, dayOf, firstDayOf, validDay } from '@lib/dates/day';
import type { DayRange } from '@lib/dates/day-ranges';
import { countOf } from '@lib/text/pluralize';
import { FlashMessages } from '@platform/flash/flash-messages';
import { Page } from '@platform/page/page';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { Btn } from '@ui/buttons/btn';
import { Card, CardBody } from '@ui/cards/card';
import { DateRangeFilter } from '@ui/dates/date-range-filter';
import type { OpenDayRange } from '@ui/dates/day-range';
import { ServerErrors } from '@ui/errors/server-errors';
import { loadingProps } from '@ui/selects/loading-props';
import { idOptions, keyOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { FILE_INCLUDES, loadBatchFormatters } from './batch-actions';
import { combinedFile, dateRangeOptions } from './combined-file';
import { INVOICE_KINDS, labelOfKind } from './invoice-kinds';

interface Props {
  party: Party;
  range: OpenDayRange;
  setDateRange: (range: DayRange) => void;
}

/** The files of many batches, saved as one. */
export const CombinedDownload = observer(function CombinedDownload({ party, range, setDateRange }: Props) {
  const [queryAll, page] = [useService(QueryAll), useService(Page)];
  const flashMessages = useService(FlashMessages);
  const { today, timeZoneId } = useService(NavHierarchy);
  const [invoiceType, setInvoiceType] = useState<string | null>(null);
  const [formatterId, setFormatterId] = useState<string | null>(null);
  const startOn = validDay(range.startOn) ?? firstDayOf('year', today);
  const endOn = validDay(range.endOn) ?? today;

  const formatters = useComputedTask(party.reference, () => loadBatchFormatters(queryAll, party));

  const download = useTask({ policy: 'drop', captureErrors: true }, function* (): Flow {
    if (!invoiceType || !formatterId) return;

    const batches = yield* queryAll.perform('organization-invoices-batch', {
      // Adds a day at each end, because the server may read a day as its first moment.
      filter: {
        organization: party.reference,
        createdAtMin: addDays(startOn, -1),
        createdAtMax: addDays(endOn, 1),
      },
      only: ({ createdAt }) => {
        const day = createdAt && dayOf(createdAt, timeZoneId);
        return !!day && startOn <= day && day <= endOn;
      },
      sort: '-updated-at',
      include: FILE_INCLUDES,
    });
    const { body, lackingCount } = combinedFile(batches, invoiceType, formatterId);
    const content = new Blob([body], { type: 'text/csv;charset=utf-8' });

    yield* fromPromise(() => page.download(content, 'combined_exported_invoices.csv'));
    if (lackingCount > 0)
      flashMessages.warning(`Not included: ${countOf(lackingCount, 'batch')} without such a file.`);
  });

  return (
    <Card
      title="Combined Download"
      subtitle="The newest file of each batch, in one CSV. Invoices that were skipped after that file was made are still in it."
    >
      <CardBody className="grid grid-cols-1 gap-3">
        <DateRangeFilter
          label="Batches created"
          value={{ startOn, endOn }}
          dateRangeOptions={dateRangeOptions(today)}
          onChange={setDateRange}
        />
        <Select
          label="Invoice type"
          options={keyOptions(INVOICE_KINDS, labelOfKind)}
          value={invoiceType}
          onChange={setInvoiceType}
        />
        <Select
          label="Kind of file"
          {...loadingProps(formatters)}
          options={idOptions(formatters.value ?? [], 'name')}
          value={formatterId}
          onChange={setFormatterId}
        />
        <ServerErrors errors={download.serverErrors} />
        <Btn
          icon="download"
          isDisabled={!invoiceType || !formatterId}
          isPending={download.isRunning}
          onClick={() => download.start()}
        >
          Download
        </Btn>
      </CardBody>
    </Card>
  );
});
