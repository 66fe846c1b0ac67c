import { wireTypeOf } from '@core/store/names';
import type { RecordOf } from '@core/store/record-types';
import type { Flow, Run } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { fromPromise } from '@core/tasks/waits';
import { Fetch } from '@data/persistence/fetch';
import type { Query } from '@data/server/query';
import { Page } from '@platform/page/page';

/** The relationship that holds the exported records, by type of export. */
export const EXPORTED_RESOURCES = {
  'material-transactions-export': 'materialTransactions',
  'time-sheets-export': 'timeSheets',
  'project-actuals-export': 'jobProductionPlans',
} as const;

export type ExportType = keyof typeof EXPORTED_RESOURCES;
export type Export = RecordOf<ExportType>;

/** A file that a formatter has made: an export, or the file of an invoice batch. */
export type FormattedFile = Export | RecordOf<'organization-invoices-batch-file'>;

export function setResourceIds(created: Export, ids: readonly string[]): void {
  if (created.isA('time-sheets-export')) created.setIdsOf('timeSheets', ids);
  else if (created.isA('project-actuals-export')) created.setIdsOf('jobProductionPlans', ids);
  else created.setIdsOf('materialTransactions', ids);
}

/** The fields that a list of exports needs. It leaves out the file's text, which may be long. */
export function listedFields(type: ExportType): Query {
  return {
    include: 'organization-formatter,created-by',
    fields: {
      [wireTypeOf(type)]:
        'status,created-at,file-name,mime-type,formatter-errors-details,organization-formatter,created-by',
      'organization-formatters': 'description',
      users: 'name',
    },
  };
}

export function downloadFile(file: FormattedFile): Run<void> {
  return spawn(file, function* (): Flow {
    // A file that was made in this session has the empty body of the response to its creation.
    const body = file.body ?? (yield* file.use(Fetch).attribute(file.modelName, file.id, 'body'));
    const content = new Blob([typeof body === 'string' ? body : ''], {
      type: file.mimeType || 'text/plain;charset=utf-8',
    });

    const usualName = file.isA('organization-invoices-batch-file')
      ? 'exported_invoice.json'
      : `${file.modelName}.csv`;

    yield* fromPromise(() => file.use(Page).download(content, file.fileName || usualName));
  });
}
