import type { Maybe } from '@lib/values/presence';

/** Work is billed by these alone: once its invoices are voided, it can be corrected and billed again. */
export function standingInvoices<T extends { readonly status: Maybe<string> }>(invoices: readonly T[]): T[] {
  return invoices.filter(({ status }) => status !== 'voided');
}
