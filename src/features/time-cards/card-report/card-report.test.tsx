import { screen } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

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
