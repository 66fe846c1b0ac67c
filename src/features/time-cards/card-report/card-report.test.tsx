import { screen } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';
import { fitImage } from './fit-image';

test.each([
  [
    { width: 4000, height: 3000 },
    { width: 178, height: 133 },
  ],
  [
    { width: 3000, height: 3100 },
    { width: 178, height: 183 },
  ],
  [
    { width: 1000, height: 3000 },
    { width: 80, height: 240 },
  ],
])('a photo of %j keeps its proportions on the page', (photo, printed) => {
  expect(fitImage(photo, { width: 178, height: 240 })).toEqual(printed);
});

test("a trucker's report shows what it is paid, and leaving clears its dates", async () => {
  const { demo, visit, router } = await startApp({ as: 'trucker', at: '/browse' });
  const card = demo.db
    .all('time-cards')
    .findLast((each) => each.one('trucker')?.id === '1' && each.text('status') === 'approved');
  const day = demo.db.calendar.dayOf(card?.text('start-at') ?? '');

  await visit(`/browse/branches/1/truckers/1/time-card-report?start-on=${day}&end-on=${day}`);
  const row = (await screen.findAllByRole('cell', { name: card?.id }))[0]?.closest('tr');
  expect(row?.textContent).toContain(
    card?.number('broker-amount').toLocaleString('en-US', { minimumFractionDigits: 2 }),
  );

  await visit('/browse/branches/1/truckers/1');
  router.transitionTo('browse.branches.show.truckers.show.time-card-report');
  await screen.findByText('Choose the dates to report on');
});
