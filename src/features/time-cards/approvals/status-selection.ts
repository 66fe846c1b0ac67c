import type { Maybe } from '@lib/values/presence';

/** These stand in the list of statuses, but the server does not know them. */
export const INVOICE_STATES = ['invoiced', 'not-invoiced'];

const recordStatusesIn = (selected: readonly string[]) =>
  selected.filter((status) => !INVOICE_STATES.includes(status));

export function statusFilterOf(selected: readonly string[]) {
  const statuses = recordStatusesIn(selected);
  // The server's filter leaves out cards that are billed on one side only. So it is sent only if the user does not ask for cards by
  // their invoices.
  const awaitsInvoicing = selected.includes('approved') && statuses.length === selected.length;

  return {
    ...(statuses.length > 0 && { status: statuses.join(',') }),
    ...(awaitsInvoicing && { not_broker_invoiced: true, not_trucker_invoiced: true }),
  };
}

interface ListedCard {
  status: Maybe<string>;
  isInvoiced: boolean;
  /** Includes cards of which only one side's invoice was voided. */
  isToBeBilled?: boolean;
}

export function matchesStatuses(
  { status, isInvoiced, isToBeBilled = false }: ListedCard,
  selected: readonly string[],
): boolean {
  const statuses = recordStatusesIn(selected);
  const hasStatus = statuses.length === 0 || statuses.includes(status ?? '');

  if (selected.includes('approved'))
    return selected.includes('invoiced')
      ? hasStatus || isInvoiced
      : hasStatus && !(status === 'approved' && isInvoiced && !isToBeBilled);

  return (
    hasStatus &&
    (statuses.length === selected.length ||
      (isInvoiced && selected.includes('invoiced')) ||
      ((!isInvoiced || isToBeBilled) && selected.includes('not-invoiced')))
  );
}
