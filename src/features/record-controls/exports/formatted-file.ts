import type { RecordOf } from '@core/store/record-types';
import type { Run } from '@core/tasks/run';
import { fromPromise } from '@core/tasks/waits';
import { Page } from '@platform/page/page';

/** For each type of export, the relationship that holds what it exports. */
export const EXPORTED_RESOURCES = {
  'material-transactions-export': 'materialTransactions',
  'time-sheets-export': 'timeSheets',
  'project-actuals-export': 'jobProductionPlans',
} as const;

export type ExportType = keyof typeof EXPORTED_RESOURCES;
export type Export = RecordOf<ExportType>;

/** One run of a formatter: an export, or an invoice batch's file. */
export type FormattedFile = Export | RecordOf<'organization-invoices-batch-file'>;

export function setResourceIds(created: Export, ids: readonly string[]): void {
  if (created.isA('time-sheets-export')) created.setIdsOf('timeSheets', ids);
  else if (created.isA('project-actuals-export')) created.setIdsOf('jobProductionPlans', ids);
  else created.setIdsOf('materialTransactions', ids);
}

export function downloadFile(file: FormattedFile): Run<void> {
  const content = new Blob([file.body ?? ''], { type: file.mimeType || 'text/plain;charset=utf-8' });

  const usualName = file.isA('organization-invoices-batch-file')
    ? 'exported_invoice.json'
    : `${file.modelName}.csv`;

  return fromPromise(() => file.use(Page).download(content, file.fileName || usualName));
}
