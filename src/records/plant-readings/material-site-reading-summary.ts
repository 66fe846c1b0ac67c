import { json, list, number, string } from '@core/store/fields';
import { record } from '@data/records/record';
import { type Numeric, toNumber } from '@lib/numbers/parse-number';

export const READING_INTERVALS = [
  'hour',
  'half_hour',
  'quarter_hour',
  'ten_minute',
  'five_minute',
  'minute',
] as const;

export type ReadingInterval = (typeof READING_INTERVALS)[number];

interface WireRow extends Partial<Record<ReadingInterval, string>> {
  value_avg: Numeric | null;
  /** The tons that were mixed up to the end of this row. Only the mixing rate has this. */
  cumulative_tons?: Numeric;
}

export interface ReadingRow {
  at: Date;
  value: number;
  cumulativeTons: number;
}

/** Save one to get the averages of a plant's readings, for example one for each five minutes. */
export class MaterialSiteReadingSummary extends record(
  'material-site-reading-summary',
  {
    filters: json<Readonly<Record<string, string | boolean>>>(),
    timeAttr: string<ReadingInterval>(),
    materialSiteMeasureName: string({ readOnly: true }),
    durationSeconds: number({ readOnly: true }),
    tableRows: list<WireRow>({ readOnly: true }),
  },
  { isInquiry: true },
) {
  get rows(): ReadingRow[] {
    return this.tableRows.flatMap((row) => {
      const at = this.timeAttr && row[this.timeAttr];

      return at
        ? {
            at: new Date(at),
            value: toNumber(row.value_avg) ?? 0,
            cumulativeTons: toNumber(row.cumulative_tons) ?? 0,
          }
        : [];
    });
  }
}
