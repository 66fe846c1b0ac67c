/** Spread this into a table's column of dollars. */
export const MONEY = { type: 'number', format: { type: 'currency' } } as const;
