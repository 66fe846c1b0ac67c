import { record } from '@data/records/record';
import { TableSummary } from '../reference/table-summary';

/** Saving one asks the server for a table about truck cycles. */
export class CycleSummary extends record('cycle-summary', {}, { extends: TableSummary }) {}
