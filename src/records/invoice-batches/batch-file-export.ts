import { belongsTo, boolean, list } from '@core/store/fields';
import { record } from '@data/records/record';

/** Sends a batch file to an accounting system when it is saved. There is a subtype for each system. */
export class BatchFileExport extends record(
  'batch-file-export',
  {
    dryRun: boolean({ default: false }),
    exportResults: list<readonly string[]>({ readOnly: true }),
    exportErrors: list<readonly string[]>({ readOnly: true }),
    organizationInvoicesBatchFile: belongsTo('organization-invoices-batch-file'),
  },
  { abstract: true },
) {}

export class OrganizationInvoicesBatchFileExport extends record(
  'organization-invoices-batch-file-export',
  {},
  { extends: BatchFileExport },
) {}

export class BrontalTkBatchFileExport extends record(
  'brontal-tk-batch-file-export',
  {},
  { extends: BatchFileExport },
) {}
