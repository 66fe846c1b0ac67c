import { expect, test } from 'vitest';
import { formerOffer, outcomeOf, standingOffer } from './offer-to-trucker';

const at = (day: number) => new Date(Date.UTC(2030, 4, day));
const offer = (day: number, status: string, isTakenBack = false) => ({
  cancelledAt: isTakenBack ? at(day) : null,
  brokerTender: { status, createdAt: at(day) },
});

test.each([
  [
    'refused by one trucker, then taken back from another',
    [offer(1, 'rejected'), offer(2, 'offered', true)],
    'withdrawn',
  ],
  ['taken back after it was accepted', [offer(1, 'accepted', true)], 'withdrawn'],
  ['given back by its trucker', [offer(1, 'offered', true), offer(2, 'returned')], 'returned'],
])('a shift that was %s', (_, offers, outcome) => {
  const last = formerOffer(offers);

  expect(standingOffer(offers)).toBeUndefined();
  expect(last && outcomeOf(last)).toBe(outcome);
});
