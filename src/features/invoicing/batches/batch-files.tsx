import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { all } from '@core/tasks/waits';
import { useComputedTask } from '@core/views/use-computed-task';
import { useViewState } from '@core/views/use-view-state';
import { ViewState } from '@core/views/view-state';
import { QueryAll } from '@data/loading/query-all';
import { toTheEnd } from '@data/persistence/to-the-end';
import { trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import type { Party } from '@features/invoicing/lists/invoicing-party';
import { ExportRow } from '@features/record-controls/exports/export-row';
import { FormatterOptions } from '@features/record-controls/exports/formatter-options';
import { noFormatterYet } from '@features/record-controls/exports/new-export';
import { sendToAccounting } from '@features/record-controls/exports/send-to-accounting';
import { SlowFormatting } from '@features/record-controls/exports/slow-formatting';
import { useFormattingFilesRefresher } from '@features/record-controls/exports/use-formatting-files-refresher';
import type { Formatter } from '@features/record-controls/formatters/use-formatters';
import { isBefore } from '@lib/dates/compare-dates';
import { sortByDescending } from '@lib/lists/sort-by';
import { SessionUser } from '@session/user/session-user';
import { ClickTaskButton } from '@ui/buttons/click-task-button';
import { Card, CardBody } from '@ui/cards/card';
import { Checkbox } from '@ui/inputs/checkbox';
import { List } from '@ui/lists/list';
import { Confirm } from '@ui/overlays/confirm';
import { EmptyState } from '@ui/states/empty-state';
import { Loaded } from '@ui/states/loaded';
import { compareStructural, reaction } from 'mobx';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { type Batch, BATCH_FORMATTER, loadBatchFormatters } from './batch-actions';
import type { BatchEntry } from './records/batch-copies';

type BatchFile = RecordOf<'organization-invoices-batch-file'>;

const EXPORTS = {
  general: {
    label: 'Send to Accounting',
    type: 'organization-invoices-batch-file-export',
    flag: 'isOrganizationInvoicesBatchFileExportSuccessful',
  },
  brontal: {
    label: 'Send to Brontal',
    type: 'brontal-tk-batch-file-export',
    flag: 'isBrontalTkBatchFileExportSuccessful',
  },
} as const;

interface Props {
  batch: Batch;
  party: Party;
  entries: readonly BatchEntry[];
  reloadEntries: () => void;
}

/** Reloads the batch's entries after a file with the present amounts, because the server gives these amounts to the entries, too. */
class AmountsWatch extends ViewState<Props> {
  override setUp(): void {
    const filesWithPresentAmounts = () =>
      this.props.batch.organizationInvoicesBatchFiles
        .filter((file) => file.refreshInvoiceRevisions && !file.isNew && file.status !== 'processing')
        .map(({ id }) => id);

    this.onDestroy(
      reaction(filesWithPresentAmounts, () => this.props.reloadEntries(), { equals: compareStructural }),
    );
  }
}

/** Makes a batch's files, and passes them on. */
export const BatchFiles = observer(function BatchFiles(props: Props) {
  const { batch, party, entries } = props;
  useViewState(AmountsWatch, props);
  const [store, queryAll] = [useService(Store), useService(QueryAll)];
  const formatters = useComputedTask(party.reference, () => loadBatchFormatters(queryAll, party));
  const offersBrontal = useService(SessionUser).isAdmin || batch.customer?.companyName?.includes('Brontal');
  const activeFormatters = (formatters.value ?? []).filter(({ status }) => status === 'active');
  const [chosen, setChosen] = useState<Formatter>();
  const [refreshInvoiceRevisions, setRefreshInvoiceRevisions] = useState(false);
  const organizationFormatter = chosen ?? activeFormatters[0];
  const files = sortByDescending(
    batch.organizationInvoicesBatchFiles.filter(({ isNew }) => !isNew),
    'createdAt',
  );
  const processing = batch.processingFiles;

  const refresher = useFormattingFilesRefresher({
    files: processing,
    fetchProcessingFiles: () => all(processing.map((file) => file.reload())),
  });

  const createFile = () =>
    trySave(
      store.create('organization-invoices-batch-file'),
      { organizationInvoicesBatch: batch, organizationFormatter, refreshInvoiceRevisions },
      { include: 'created-by' },
    );

  return (
    <Card title="Files">
      <Loaded from={formatters}>
        {() =>
          organizationFormatter ? (
            <CardBody className="flex flex-wrap items-end justify-between gap-3">
              <FormatterOptions
                organizationFormatters={activeFormatters}
                selectedFormatter={organizationFormatter}
                setSelectedFormatter={setChosen}
              />
              <Checkbox
                label="With the present amounts"
                hint="Otherwise with those of the day on which the invoices were batched."
                value={refreshInvoiceRevisions}
                onChange={setRefreshInvoiceRevisions}
              />
              <ClickTaskButton icon="plus" onClick={createFile}>
                Make File
              </ClickTaskButton>
            </CardBody>
          ) : party.type === 'broker' ? (
            <EmptyState isCompact {...noFormatterYet(BATCH_FORMATTER, 'No formatter for invoice batches')} />
          ) : (
            <CardBody className="text-ink-muted">
              A file needs an active invoice batch formatter, and this organization has none.
            </CardBody>
          )
        }
      </Loaded>
      <CardBody className="empty:hidden">
        <SlowFormatting refresher={refresher} />
      </CardBody>
      {files.length > 0 && (
        <List aria-label="Files" size="sm">
          {files.map((file) => (
            <ExportRow
              key={file.id}
              file={file}
              warning={warningOf(file, entries)}
              actions={
                <>
                  <ExportButton file={file} kind="general" />
                  {offersBrontal && <ExportButton file={file} kind="brontal" />}
                </>
              }
            />
          ))}
        </List>
      )}
    </Card>
  );
});

/** Names the invoices that were skipped after the file was made. The file still lists them, so accounting would pay them. */
function warningOf({ createdAt }: BatchFile, entries: readonly BatchEntry[]): string | undefined {
  const skippedSince = entries.filter(
    (entry) =>
      entry.batchStatus === 'skipping' &&
      entry.organizationInvoicesBatchInvoiceStatusChanges.some(
        ({ status, changedAt }) => status === 'skipping' && isBefore(createdAt, changedAt),
      ),
  );
  if (skippedSince.length === 0) return undefined;

  const numbers = skippedSince.map(({ invoiceId }) => `#${invoiceId ?? ''}`).join(', ');
  return `Still includes invoices that were skipped since: ${numbers}`;
}

const ExportButton = observer(function ExportButton({
  file,
  kind,
}: {
  file: BatchFile;
  kind: keyof typeof EXPORTS;
}) {
  const { label, type, flag } = EXPORTS[kind];

  const send = () =>
    spawn(file, function* (): Flow {
      const question = {
        title: 'Send this file again?',
        message: 'It has been sent already.',
        confirmLabel: 'Send Again',
      };
      if (file[flag] && !(yield* file.use(Confirm).ask(question))) return;

      // Goes on if the user leaves the page, and still says whether the file was sent. Otherwise somebody might send it twice.
      yield* toTheEnd(file, function* () {
        if (yield* sendToAccounting(this.use(Store).create(type, { organizationInvoicesBatchFile: this })))
          this[flag] = true;
      });
    });

  return (
    <ClickTaskButton icon={file[flag] ? 'check' : 'paper-plane'} onClick={send}>
      {label}
    </ClickTaskButton>
  );
});
