import type { Maybe } from '@lib/values/presence';

/** Work is billed by these alone: once its invoices are voided, it can be corrected and billed again. */
export function standingInvoices<T extends { readonly status: Maybe<string> }>(invoices: readonly T[]): T[] {
  return invoices.filter(({ status }) => status !== 'voided');
}

/** Work is billed to the customer and by the trucker. Where one side's invoice was voided, it waits for a new one on that side. */
export function lacksNewInvoice(
  invoices: readonly { readonly status: Maybe<string>; readonly modelName: string }[],
): boolean {
  const billedSides = new Set(standingInvoices(invoices).map(({ modelName }) => modelName));

  return invoices.some(({ modelName }) => !billedSides.has(modelName));
}
