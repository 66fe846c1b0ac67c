/** A direct quantity is entered; an indirect one follows from the cost item that drives it. */
export const QUANTITY_STRATEGIES = ['direct', 'indirect'] as const;

export type QuantityStrategy = (typeof QUANTITY_STRATEGIES)[number];
