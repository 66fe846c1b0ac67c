import { capitalize } from '@lib/text/casing';
import { nameIn, type SummaryRow } from '@records/summaries/summary-table';

/** The attributes by which the user can group a lane's tickets. */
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

/** The attributes that make a lane. */
export const LANE = ['origin', 'destination'] as const;

/**
 * One of the tables that open below each other. It has its own attributes, and the filters from the rows that the user has opened
 * above it.
 */
export interface LaneLevel {
  attributes: readonly string[];
  filters: Readonly<Record<string, unknown>>;
  /** The names of the rows that the user has opened above. */
  contexts: readonly string[];
}

/** Returns an attribute's heading: "Job Site" for "job_site". */
export const attributeTitle = (attribute: string) => attribute.split(/[_-]/).map(capitalize).join(' ');

/** Returns the table that opens when the user clicks a row. It is limited to that row and to the rows opened above it. */
export function levelBelow(level: LaneLevel, row: SummaryRow, attribute: string): LaneLevel {
  const chosen = level.attributes.map((each) => [each, each === 'date' ? row.date : row[`${each}_id`]]);

  return {
    attributes: [attribute],
    filters: { ...level.filters, ...Object.fromEntries(chosen) },
    contexts: [...level.contexts, level.attributes.map((each) => nameIn(row, each)).join(' to ')],
  };
}
