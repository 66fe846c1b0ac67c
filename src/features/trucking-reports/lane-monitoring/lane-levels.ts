import { capitalize } from '@lib/text/casing';
import { nameIn, type SummaryRow } from '@records/summaries/summary-table';

/** The attributes by which a lane's tickets can be split. */
export const ATTRIBUTES = [
  'customer',
  'trucker',
  'material_type',
  'material_supplier',
  'material_site',
  'job_site',
  'business_unit',
  'date',
] as const;

/** The two ends of a lane. */
export const LANE = ['origin', 'destination'] as const;

/** A table of the drill-down: its attributes, and the rows that were chosen in the tables above it. */
export interface LaneLevel {
  attributes: readonly string[];
  filters: Readonly<Record<string, unknown>>;
  /** The rows that were chosen above, as people read them. */
  contexts: readonly string[];
}

/** "job_site" gives "Job Site". */
export const attributeTitle = (attribute: string) => attribute.split(/[_-]/).map(capitalize).join(' ');

/** The level that opens from a row: restricted to it, and to all that was chosen above. */
export function levelBelow(level: LaneLevel, row: SummaryRow, attribute: string): LaneLevel {
  const chosen = level.attributes.map((each) => [each, each === 'date' ? row.date : row[`${each}_id`]]);

  return {
    attributes: [attribute],
    filters: { ...level.filters, ...Object.fromEntries(chosen) },
    contexts: [...level.contexts, level.attributes.map((each) => nameIn(row, each)).join(' to ')],
  };
}
