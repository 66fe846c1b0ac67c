/** A direct quantity is entered by a user. An indirect one is calculated from a cost item. */
export const QUANTITY_STRATEGIES = ['direct', 'indirect'] as const;

export type QuantityStrategy = (typeof QUANTITY_STRATEGIES)[number];
