/** A measurement. Smaller is better, and a value over its budget fails the run. */
export interface Figure {
  name: string;
  value: number;
  budget: number;
  unit: string;
  /** The least that a sound measurement can show. Without it, anything above zero, or zero where that is the budget. */
  atLeast?: number;
}

/** A figure that cannot be true means that the benchmark measured nothing, or something else. */
export function verdictOf({ value, budget, atLeast }: Figure): 'ok' | 'OVER' | 'VOID' {
  const least = atLeast ?? (budget === 0 ? 0 : Number.MIN_VALUE);
  if (!Number.isFinite(value) || value < least) return 'VOID';

  return value <= budget ? 'ok' : 'OVER';
}
