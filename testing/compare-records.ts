import { StoreRecord } from '@core/store/store-record';
import { expect } from 'vitest';

// Records are equal only to themselves. Compared by content, each would drag the whole store along.
expect.addEqualityTesters([
  (a: unknown, b: unknown) => (a instanceof StoreRecord && b instanceof StoreRecord ? a === b : undefined),
]);
