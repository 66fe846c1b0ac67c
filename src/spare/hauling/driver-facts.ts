import type { Maybe } from '@lib/values/presence';

interface TimeCardDetail {
  invoices?: Maybe<readonly unknown[]>;
}

export function hasInvoicedTimeCardDetails(
  holders: readonly { time_card_details?: Maybe<TimeCardDetail | TimeCardDetail[]> }[],
): boolean {
  return holders.flatMap((holder) => holder.time_card_details ?? []).some(({ invoices }) => invoices?.length);
}
