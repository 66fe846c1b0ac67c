import type { Maybe } from '@lib/values/presence';

/**
 * Returns the invoices that were not voided. Only these bill work. If all are voided, the work can be corrected and billed again.
 */
export function standingInvoices<T extends { readonly status: Maybe<string> }>(invoices: readonly T[]): T[] {
  return invoices.filter(({ status }) => status !== 'voided');
}

/**
 * Whether one side's invoice was voided and has no new one yet. Work has two sides: the branch bills the customer, and the trucker
 * bills the branch.
 */
export function lacksNewInvoice(
  invoices: readonly { readonly status: Maybe<string>; readonly modelName: string }[],
): boolean {
  const billedSides = new Set(standingInvoices(invoices).map(({ modelName }) => modelName));

  return invoices.some(({ modelName }) => !billedSides.has(modelName));
}
