import { expect, test } from 'vitest';
import { isActiveOn } from './is-active-on';

test('a credential is active on both of its end days, and without them always', () => {
  const days = ['2026-06-09', '2026-06-10', '2026-06-11'];
  const activeDays = (issuedOn: string | null, expiresOn: string | null) =>
    days.filter((day) => isActiveOn({ issuedOn, expiresOn }, day));

  expect(activeDays('2026-06-10', '2026-06-10')).toEqual(['2026-06-10']);
  expect(activeDays(null, null)).toEqual(days);
});
