import { addMinutes } from '@lib/dates/instant';
import { CHICAGO } from '@testing/zones';
import { expect, it } from 'vitest';
import { canUserRejectMaterialTransaction } from './can-user-reject-material-transaction';
import { currentUserStatusOptions } from './ticket-status';

it.each([
  [true, 'user', '9', ['submitted', 'accepted', 'rejected', 'denied', 'invalidated']],
  [true, 'raw-material-transaction', '9', ['submitted', 'accepted', 'rejected', 'denied']],
  [false, 'user', '5', ['submitted', 'invalidated']],
  [false, 'user', '9', ['submitted']],
  [false, 'raw-material-transaction', '5', ['submitted']],
] as const)(
  'offers user 5 (of the branch: %s) for a ticket from %s %s',
  (isMemberOfBranch, sourceModelName, sourceId, statuses) => {
    expect(
      currentUserStatusOptions({ sourceModelName, sourceId }, { isMemberOfBranch, userId: '5' }),
    ).toEqual(statuses);
  },
);

it.each([
  ['editing', 31, true],
  ['editing', 29, false],
  ['editing', null, false],
  ['accepted', 0, true],
  ['denied', 99, false],
] as const)(
  'a ticket that is %s, last changed %s minutes ago, may be rejected: %s',
  (status, minutes, expected) => {
    const now = new Date('2030-05-14T12:00:00Z');
    const updatedAt = minutes === null ? null : addMinutes(now, -minutes);

    expect(canUserRejectMaterialTransaction({ status, updatedAt, timeZoneId: CHICAGO }, now)).toBe(expected);
  },
);
