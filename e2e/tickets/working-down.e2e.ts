import { addLiveTicket, liveShiftOf } from '@demo/domains/tickets/add-live-ticket';
import { range } from '@lib/lists/range';
import { expect, test } from '../harness/test';

// A phone, on which a ticket's details are longer than the screen.
test.use({ hasTouch: true, viewport: { width: 390, height: 844 } });

test('whoever decides tickets down a long list comes to the next row without scrolling', async ({
  page,
  visit,
  demo,
}) => {
  const { db } = demo;
  for (const number of range(101, 147))
    addLiveTicket(db, 'submitted', {
      source: liveShiftOf(db).one('seller-operations-contact'),
      'ticket-number': `T${number}`,
    });
  await visit('/browse/branches/1/customers/1/material-transactions', { as: 'planner' });
  const detailsOf = (number: number) => page.getByRole('button', { name: `Details of ticket T${number}` });
  const accept = page.getByRole('button', { name: 'Accept', exact: true });

  await detailsOf(121).click();
  for (const [index, way] of (['click', 'press', 'tap', 'press'] as const).entries()) {
    await accept.scrollIntoViewIfNeeded();
    await expect(accept).toBeEnabled();
    await (way === 'press' ? accept.press('Enter') : accept[way]());
    await expect(detailsOf(121 + index)).toHaveCount(0);
    const next = detailsOf(122 + index);
    // An impatient second Enter presses nothing.
    if (way === 'press') await page.keyboard.press('Enter');
    const row = page.getByRole('row').filter({ has: next });
    await expect(row).toBeFocused();
    await expect(next).toBeInViewport();
    await expect(accept).toHaveCount(0);

    await (way === 'press' ? next.press('Enter') : next.click());
  }

  // From a menu, and over a slow line.
  demo.faults.add({ method: 'POST', path: '/v1/material-transaction-rejections', delay: 1500 });
  const reject = page.getByRole('button', { name: 'Reject…' });
  await expect(reject).toBeEnabled();
  await reject.press('Enter');
  await page.getByRole('menuitem').first().press('Enter');
  await expect(page.getByRole('row').filter({ has: detailsOf(126) })).toBeFocused();
  await page.keyboard.press('Tab');
  await expect(detailsOf(126)).toBeFocused();
});
