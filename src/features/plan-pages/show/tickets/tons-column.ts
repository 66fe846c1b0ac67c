/** A table's column for tons. Add its `value`. */
export const TONS = { header: 'Tons', type: 'number', format: { precision: 2 }, total: 'sum' } as const;
