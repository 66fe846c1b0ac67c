import { wholeMinutesBetween } from '@lib/dates/instant';
import { isAcceptedLoad } from '@lib/hauling/tickets';
import { sortBy } from '@lib/lists/sort-by';
import type { Numeric } from '@lib/numbers/parse-number';
import type { Maybe } from '@lib/values/presence';
import type { InspectableTicket } from '@records/plans/readouts/job-production-plan-inspectable-summary';

export interface InspectedLoad extends InspectableTicket {
  /** The minutes since the truck's previous load from the same place. */
  readonly cycleMinutes?: number;
}

export interface MaterialTypeInspectionSummary {
  displayName: string;
  tons: number;
  tonsInspected: number;
  tonsRejected: number;
}

interface Verdict {
  materialTransactionId: Maybe<string>;
  tonsAccepted: Maybe<number>;
  tonsRejected: Maybe<number>;
}

export const loadIdOf = (load: InspectableTicket): string => String(load.material_transaction_id);
export const tonsOfLoad = ({ tons }: { tons: Maybe<Numeric> }): number => Number(tons) || 0;

/** The accepted tickets in the order of their times. */
export function loadsOf(tickets: readonly InspectableTicket[]): InspectedLoad[] {
  const lastLoadAt = new Map<string, string>();

  return sortBy(tickets, (ticket) => Date.parse(ticket.transaction_at))
    .filter(({ is_voided: isVoided, status }) => isAcceptedLoad({ isVoided, status }))
    .map((ticket) => {
      const truck = [
        ticket.trucker_company_name,
        ticket.trailer_number,
        ticket.tractor_number,
        ticket.origin_type,
        ticket.origin_name,
      ].join(':');
      const previous = lastLoadAt.get(truck);
      lastLoadAt.set(truck, ticket.transaction_at);

      return previous
        ? { ...ticket, cycleMinutes: wholeMinutesBetween(previous, ticket.transaction_at) }
        : ticket;
    });
}

/** Adds up the tons of each material. The materials are in the order of their first loads. */
export function tonsByMaterial(
  loads: readonly InspectableTicket[],
  inspections: readonly Verdict[],
): MaterialTypeInspectionSummary[] {
  const summaries = new Map<string, MaterialTypeInspectionSummary>();
  const byTicket = new Map<string, MaterialTypeInspectionSummary>();

  for (const load of loads) {
    const displayName = load.material_type_display_name ?? 'Unnamed material';
    const summary = summaries.get(displayName) ?? { displayName, tons: 0, tonsInspected: 0, tonsRejected: 0 };
    summaries.set(displayName, summary);
    byTicket.set(loadIdOf(load), summary);
    summary.tons += tonsOfLoad(load);
  }

  for (const { materialTransactionId, tonsAccepted, tonsRejected } of inspections) {
    const summary = byTicket.get(materialTransactionId ?? '');
    if (!summary) continue;

    summary.tonsInspected += (tonsAccepted ?? 0) + (tonsRejected ?? 0);
    summary.tonsRejected += tonsRejected ?? 0;
  }

  return [...summaries.values()];
}
