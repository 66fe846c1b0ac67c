import { record } from '@data/records/record';
import { TableSummary } from '../reference/table-summary';

/** Saving one asks the server for a table of driver days. */
export class DriverDaySummary extends record('driver-day-summary', {}, { extends: TableSummary }) {}
