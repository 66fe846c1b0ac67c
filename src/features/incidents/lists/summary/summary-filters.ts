import { uniq } from '@lib/lists/uniq';
import type { ReportIncident } from '@records/incidents/report/report-incidents';

const ATTRIBUTES = ['type', 'kind', 'severity', 'status', 'didStopWork'] as const;

export type Condition = readonly [attribute: (typeof ATTRIBUTES)[number], value: string | boolean];

/** A cell of the summary, as a filter. The cell of a heading has only one condition, and the corner cell has none. */
export type SummaryFilter = readonly [column: Condition | null, row: Condition | null];

/** Reads the filters in an address, and leaves out what cannot be read. */
export function parseSummaryFilters(text: string): SummaryFilter[] {
  try {
    const parsed: unknown = JSON.parse(text);

    return Array.isArray(parsed) ? parsed.filter(isSummaryFilter) : [];
  } catch {
    return [];
  }
}

function isSummaryFilter(value: unknown): value is SummaryFilter {
  const isPart = (part: unknown) =>
    part === null ||
    (Array.isArray(part) && part.length === 2 && ATTRIBUTES.some((name) => name === part[0]));

  return Array.isArray(value) && value.length === 2 && value.every(isPart);
}

export function isSameFilter(a: SummaryFilter, b: SummaryFilter): boolean {
  return JSON.stringify(a) === JSON.stringify(b);
}

/** Returns the filters for the address after a click on a cell. The cell without any condition clears them all. */
export function toggleSummaryFilter(filters: readonly SummaryFilter[], pressed: SummaryFilter): string {
  const others = filters.filter((filter) => !isSameFilter(filter, pressed));
  const next = others.length < filters.length ? others : [...filters, pressed];

  return pressed.some(Boolean) && next.length > 0 ? JSON.stringify(next) : '';
}

/** Returns the incidents that match at least one filter, with all of its conditions. Without filters, all match. */
export function selectIncidents(
  incidents: readonly ReportIncident[],
  filters: readonly SummaryFilter[],
): readonly ReportIncident[] {
  if (filters.length === 0) return incidents;

  return uniq(
    filters.flatMap((filter) =>
      incidents.filter((incident) => filter.every((part) => !part || meets(incident, part))),
    ),
  );
}

export function meets(incident: ReportIncident, [attribute, value]: Condition): boolean {
  if (attribute === 'type') return incident.recordSchema.resource === value;

  // Some types have no severity, or cannot stop work.
  return attribute in incident && incident.getValue(attribute) === value;
}
