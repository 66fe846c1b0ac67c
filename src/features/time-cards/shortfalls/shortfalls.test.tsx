import { saveValues } from '@data/persistence/save-values';
import { addMember } from '@demo/domains/people/members';
import { formatCurrency } from '@lib/numbers/format-number';
import { screen, waitFor, within } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { startPiece } from '@testing/start-piece';
import { expect, test } from 'vitest';
import { DriverDayShortfallStatus } from './driver-day-shortfall-status';

test("an allocated shortfall lifts the trucker's pay to the minimum, until it is deleted", async () => {
  const { show, user, demo, store } = await startPiece();
  const card = demo.db
    .all('time-cards')
    .find(
      (row) =>
        row.one('trucker')?.id === '2' &&
        row.many('invoices').length === 0 &&
        row.many('tender-job-schedule-shift.trucker-shift-set.tender-job-schedule-shifts').length === 1,
    );
  const timeCard = await store.find('time-card', card?.id ?? '');

  demo.db
    .where('shift-set-time-card-constraints', { name: 'Daily guarantee' })[0]
    ?.set({ 'constrained-amount': 5000 });
  show(<DriverDayShortfallStatus timeCard={timeCard} />);
  await screen.findByText('1 pending');
  await screen.findByText(/Minimum of \$5,000/);

  // Fewer hours earn less, so more is left to allocate.
  await saveValues(timeCard, { downMinutes: 60 });
  const earned = card?.number('broker-amount') ?? 0;
  await screen.findByText(new RegExp(formatCurrency(5000 - earned).replace('$', String.raw`\$`)));

  await user.click(screen.getByRole('button', { name: 'Allocate' }));
  await user.click(within(await screen.findByRole('dialog')).getByRole('button', { name: 'Allocate' }));
  await user.click(await screen.findByRole('button', { name: 'Change Shares' }));
  const dialog = within(await screen.findByRole('dialog'));
  expect(dialog.getByRole('textbox', { name: /Time card/ })).toHaveProperty('value', '100');
  await user.click(dialog.getByRole('button', { name: 'Update' }));
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());

  // The hours grow again. With the old allocation, the pay would now be above the minimum.
  await saveValues(timeCard, { downMinutes: 0 });
  expect(card?.number('broker-amount')).toBeGreaterThan(5000);
  await screen.findByText(/By the present hours/);
  await user.click(screen.getByRole('button', { name: 'Change Shares' }));
  await user.click(within(await screen.findByRole('dialog')).getByRole('button', { name: 'Update' }));
  await waitFor(() => expect(screen.queryByText(/By the present hours/)).toBeNull());

  await user.click(await screen.findByRole('button', { name: /Delete/ }));
  expect(card?.number('broker-amount')).toBe(5000);

  await user.click(await screen.findByRole('button', { name: /Confirm/ }));
  await screen.findByText('1 pending');
  expect(card?.number('broker-amount')).toBeLessThan(5000);
});

/** The dialog that allocates a trucker's shortfall. */
async function openAllocation() {
  const { show, user, demo, store } = await startPiece();
  const { db } = demo;
  const card = db
    .all('time-cards')
    .find((row) => row.one('trucker')?.id === '2' && row.many('invoices').length === 0);
  const guarantee = db.where('shift-set-time-card-constraints', { name: 'Daily guarantee' })[0];
  guarantee?.set({ 'constrained-amount': 5000 });

  show(<DriverDayShortfallStatus timeCard={await store.find('time-card', card?.id ?? '')} />);
  await user.click(await screen.findByRole('button', { name: 'Allocate' }));
  const dialog = within(await screen.findByRole('dialog'));
  const allocate = () => user.click(dialog.getByRole('button', { name: 'Allocate' }));

  return { db, user, card, guarantee, dialog, allocate };
}

test('a shortfall that a colleague has allocated meanwhile is not paid twice', async () => {
  const { db, card, guarantee, dialog, allocate } = await openAllocation();
  const allocations = () => db.all('driver-day-shortfall-allocations');

  guarantee?.set({ 'constrained-amount': 5100 });
  await allocate();
  await dialog.findByText(/The shortfall is now/);

  db.add('driver-day-shortfall-allocations', {
    quantity: 5100 - (card?.number('broker-amount') ?? 0),
    'time-cards': [card],
    'service-type-unit-of-measure': db.where('service-type-unit-of-measures', {
      name: 'Shortfall Broker Amount',
    })[0],
  });
  await allocate();
  await dialog.findByText(/This shortfall has already been allocated/);

  // A second try must not change the colleague's allocation either.
  await screen.findByRole('button', { name: 'Change Shares', hidden: true });
  await allocate();
  await dialog.findByText(/This shortfall has already been allocated/);
  expect(allocations()).toHaveLength(1);
});

test('new shares are of what the day lacks now, although a colleague has changed that meanwhile', async () => {
  const { db, user, guarantee, allocate } = await openAllocation();
  await allocate();
  await user.click(await screen.findByRole('button', { name: 'Change Shares' }));
  const dialog = within(await screen.findByRole('dialog'));
  const save = () => user.click(dialog.getByRole('button', { name: 'Update' }));

  guarantee?.set({ 'constrained-amount': 5100 });
  await save();
  await dialog.findByText(/The shortfall is now/);
  const before = db.all('driver-day-shortfall-allocations')[0]?.number('quantity') ?? 0;

  await save();
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  expect(db.all('driver-day-shortfall-allocations')[0]?.number('quantity')).toBeCloseTo(before + 100);
});

test('new shares keep the unit, although the server names no record that was not included', async () => {
  const { show, user, demo, store } = await startPiece();
  const { db } = demo;
  const card = db
    .all('time-cards')
    .find((row) => row.one('trucker')?.id === '2' && row.many('invoices').length === 0);
  db.where('shift-set-time-card-constraints', { name: 'Daily guarantee' })[0]?.set({
    'constrained-amount': 5000,
  });
  const [unit] = db.where('service-type-unit-of-measures', { name: 'Shortfall Broker Amount' });
  const quantity = 100;
  db.add('driver-day-shortfall-allocations', {
    quantity,
    'time-cards': [card],
    'time-card-shortfall-allocation-quantities-attributes': [
      { time_card_id: card?.id, quantity, percentage: 1 },
    ],
    'service-type-unit-of-measure': unit,
  });
  show(<DriverDayShortfallStatus timeCard={await store.find('time-card', card?.id ?? '')} />);

  demo.namesOnlyIncluded = true;
  await user.click(await screen.findByRole('button', { name: 'Change Shares' }));
  await user.click(within(await screen.findByRole('dialog')).getByRole('button', { name: 'Update' }));
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());

  const sent = demo.requests.findLast(({ method }) => method === 'PATCH');
  expect(JSON.stringify(sent?.body)).toContain(`"service-type-unit-of-measure-id":"${unit?.id}"`);
});

test('a shortfall of a day that was invoiced meanwhile is not called allocated', async () => {
  const { db, card, dialog, allocate } = await openAllocation();

  db.add('trucker-invoices', { 'time-cards': [card] });
  await allocate();
  await dialog.findByText(/can no longer be allocated/);
  expect(db.all('driver-day-shortfall-allocations')).toHaveLength(0);
});

test("a trucker's manager can allocate its shortfall on the page of the driver's day, too", async () => {
  const { demo, visit } = await startApp({
    as: 'trucker',
    prepare({ db }) {
      addMember(db.get('truckers', 2), db.get('users', 4), { kind: 'manager' });
      db.where('shift-set-time-card-constraints', { name: 'Daily guarantee' })[0]?.set({
        'constrained-amount': 5000,
      });
    },
  });
  const card = demo.db
    .all('time-cards')
    .find((row) => row.one('trucker')?.id === '2' && row.many('invoices').length === 0);

  const day = card?.one('tender-job-schedule-shift.trucker-shift-set');
  await visit(`/browse/branches/1/truckers/2/driver-days/${day?.id}`);
  await screen.findByRole('button', { name: 'Allocate' });
});
