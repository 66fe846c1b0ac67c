import type { Maybe } from '@lib/values/presence';

interface PricedLine {
  quantity: Maybe<number>;
  rateStatusCustomer: Maybe<string>;
  rateStatusBroker: Maybe<string>;
}

/**
 * Whose agreement leaves work without a price: "No customer rate", "No trucker rate", or "No rate" where both do. A customer reads of its
 * own rates only.
 */
export function missingRateOf(lines: readonly PricedLine[], showsTruckers = true): string | undefined {
  const lacks = (side: 'rateStatusCustomer' | 'rateStatusBroker') =>
    lines.some((line) => (line.quantity ?? 0) > 0 && line[side] === 'missing');
  const [lacksCustomers, lacksTruckers] = [lacks('rateStatusCustomer'), lacks('rateStatusBroker')];

  if (lacksCustomers) return showsTruckers && !lacksTruckers ? 'No customer rate' : 'No rate';
  return showsTruckers && lacksTruckers ? 'No trucker rate' : undefined;
}
