import type { Maybe } from '@lib/values/presence';

/** Offered beside the statuses, but unknown to the server. */
export const INVOICE_STATES = ['invoiced', 'not-invoiced'];

const recordStatusesIn = (selected: readonly string[]) =>
  selected.filter((status) => !INVOICE_STATES.includes(status));

export function statusFilterOf(selected: readonly string[]) {
  const statuses = recordStatusesIn(selected);
  const awaitsInvoicing = selected.includes('approved') && !selected.includes('invoiced');

  return {
    ...(statuses.length > 0 && { status: statuses.join(',') }),
    ...(awaitsInvoicing && { not_broker_invoiced: true, not_trucker_invoiced: true }),
  };
}

export function matchesStatuses(
  { status, isInvoiced }: { status: Maybe<string>; isInvoiced: boolean },
  selected: readonly string[],
): boolean {
  const statuses = recordStatusesIn(selected);
  const hasStatus = statuses.length === 0 || statuses.includes(status ?? '');

  if (selected.includes('approved'))
    return selected.includes('invoiced')
      ? hasStatus || isInvoiced
      : hasStatus && !(status === 'approved' && isInvoiced);

  return (
    hasStatus &&
    (statuses.length === selected.length || selected.includes(isInvoiced ? 'invoiced' : 'not-invoiced'))
  );
}
