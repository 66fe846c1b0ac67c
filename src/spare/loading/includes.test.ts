import { expect, test } from 'vitest';
import { findIncludes } from './includes';

test('include trees are searched breadth first', () => {
  const tree = [{ a: ['b', { c: ['d'] }] }, 'e'];

  expect(findIncludes([...tree, { x: [{ y: [{ c: ['deep'] }] }] }], 'c')).toEqual(['d']);
  expect([findIncludes(tree, 'e'), findIncludes([{ a: [] }], 'a')]).toEqual([null, null]);
});
