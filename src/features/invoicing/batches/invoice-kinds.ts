/** The kinds of invoice that a batch can hold, each by its seller. */
export const INVOICE_KINDS = ['Broker', 'Trucker'];

export const labelOfKind = (kind: string): string => (kind === 'Broker' ? 'Branch' : kind);
