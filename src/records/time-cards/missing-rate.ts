import type { Maybe } from '@lib/values/presence';

interface PricedLine {
  quantity: Maybe<number>;
  rateStatusCustomer: Maybe<string>;
  rateStatusBroker: Maybe<string>;
}

/**
 * Returns "No customer rate", "No trucker rate", or "No rate" if both are missing. Without `showsTruckers`, only the customer's
 * rates count.
 */
export function missingRateOf(lines: readonly PricedLine[], showsTruckers = true): string | undefined {
  const lacks = (side: 'rateStatusCustomer' | 'rateStatusBroker') =>
    lines.some((line) => (line.quantity ?? 0) > 0 && line[side] === 'missing');
  const [lacksCustomers, lacksTruckers] = [lacks('rateStatusCustomer'), lacks('rateStatusBroker')];

  if (lacksCustomers) return showsTruckers && !lacksTruckers ? 'No customer rate' : 'No rate';
  return showsTruckers && lacksTruckers ? 'No trucker rate' : undefined;
}
