/*
 * Pins the borders between the verdicts: a value equal to its budget passes, while an impossible
 * one is VOID even where it lies within the budget.
 */
import { expect, test } from 'vitest';
import { verdictOf } from './figure';

test.each([
  [{ value: 1.5, budget: 1.5 }, 'ok'],
  [{ value: 0, budget: 0 }, 'ok'],
  [{ value: 1.6, budget: 1.5 }, 'OVER'],
  [{ value: -0.455, budget: 1.5 }, 'VOID'],
  [{ value: -1, budget: 0 }, 'VOID'],
  [{ value: 0, budget: 500 }, 'VOID'],
  [{ value: Number.NaN, budget: 2 }, 'VOID'],
  [{ value: 0.9, budget: 5, atLeast: 1 }, 'VOID'],
])('%j is %s', (figure, verdict) => {
  expect(verdictOf({ name: 'A figure', unit: 'KB', ...figure })).toBe(verdict);
});
