import type { Maybe } from '@lib/values/presence';

/** Returns the invoices that were not voided. If there are none, the work can be corrected and billed again. */
export function standingInvoices<T extends { readonly status: Maybe<string> }>(invoices: readonly T[]): T[] {
  return invoices.filter(({ status }) => status !== 'voided');
}

/**
 * Whether the invoice of one side was voided and not replaced yet. Work is billed twice: by the branch to the customer, and by
 * the trucker to the branch.
 */
export function lacksNewInvoice(
  invoices: readonly { readonly status: Maybe<string>; readonly modelName: string }[],
): boolean {
  const billedSides = new Set(standingInvoices(invoices).map(({ modelName }) => modelName));

  return invoices.some(({ modelName }) => !billedSides.has(modelName));
}
