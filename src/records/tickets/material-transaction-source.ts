import { record } from '@data/records/record';

/** Where a ticket comes from: a user, a supplier's ticket or a ticket report. */
export class MaterialTransactionSource extends record(
  'material-transaction-source',
  {},
  { abstract: true },
) {}
