import { StoreRecord } from '@core/store/store-record';
import { expect } from 'vitest';

// Compares records by identity. By content, each comparison would read the whole store.
expect.addEqualityTesters([
  (a: unknown, b: unknown) => (a instanceof StoreRecord && b instanceof StoreRecord ? a === b : undefined),
]);
