import { expect, test } from 'vitest';
import { shouldRender } from './plan-editor';

test.each([
  [['Loaded miles'], 'zz', true],
  [['Loaded miles'], 'MIL', true],
  [['Loaded miles'], 'zzz', false],
  [[], 'zzz', true],
])('an editor with the keywords %j, searched for "%s", shows: %s', (keywords, text, shows) => {
  expect(shouldRender(keywords, text)).toBe(shows);
});
