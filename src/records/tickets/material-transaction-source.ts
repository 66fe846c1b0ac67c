import { record } from '@data/records/record';

/** The source of a ticket: a user, a supplier's raw ticket or the dispatch of a ticket report. */
export class MaterialTransactionSource extends record(
  'material-transaction-source',
  {},
  { abstract: true },
) {}
