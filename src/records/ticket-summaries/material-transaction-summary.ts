import { cached } from '@core/reactive/cached';
import { json } from '@core/store/fields';
import { record } from '@data/records/record';
import { toNumber } from '@lib/numbers/parse-number';
import { camelize } from '@lib/text/casing';
import { TableSummary } from '../reference/table-summary';

/** Saving one asks the server for a table of totals over many tickets. */
export class MaterialTransactionSummary extends record(
  'material-transaction-summary',
  { metricHeaders: json<readonly string[]>({ readOnly: true }) },
  { extends: TableSummary },
) {
  @cached get attributeHeaders(): string[] {
    const { headers, metricHeaders } = this;

    return metricHeaders ? headers.filter((header) => !metricHeaders.includes(header)) : [];
  }

  /** Each row has its cells under two names: `tons_sum` and `tonsSum`. */
  @cached override get rows(): Record<string, unknown>[] {
    return super.rows.map((row) => Object.fromEntries(Object.entries(row).flatMap(underBothNames)));
  }
}

function underBothNames([header, cell]: [string, unknown]): [string, unknown][] {
  const value = header === 'hour' ? toNumber(cell) : cell;

  return [
    [header, value],
    [camelize(header), value],
  ];
}
