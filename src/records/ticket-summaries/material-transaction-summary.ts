import { cached } from '@core/reactive/cached';
import { json, list } from '@core/store/fields';
import { record } from '@data/records/record';
import { toNumber } from '@lib/numbers/parse-number';
import { camelize } from '@lib/text/casing';

/** Saving one asks the server for a table of ticket totals. */
export class MaterialTransactionSummary extends record('material-transaction-summary', {
  groupBy: json<readonly string[]>(),
  filters: json<Record<string, unknown>>(),
  sort: json,
  limit: json,

  headers: json<readonly string[]>({ readOnly: true }),
  metricHeaders: json<readonly string[]>({ readOnly: true }),
  values: list<readonly unknown[]>({ readOnly: true }),
}) {
  @cached get attributeHeaders(): string[] {
    const { headers, metricHeaders } = this;
    return headers && metricHeaders ? headers.filter((header) => !metricHeaders.includes(header)) : [];
  }

  /** Each cell is there under its header and under its camel-case form: `tons_sum` and `tonsSum`. */
  @cached get rows(): Record<string, unknown>[] {
    const columns = this.headers?.map((header) => ({ header, camelHeader: camelize(header) }));
    if (!columns) return [];

    return this.values.map((cells) => {
      const row: Record<string, unknown> = {};

      for (const [index, { header, camelHeader }] of columns.entries()) {
        row[header] = header === 'hour' ? toNumber(cells[index]) : cells[index];
        row[camelHeader] = row[header];
      }

      return row;
    });
  }
}
