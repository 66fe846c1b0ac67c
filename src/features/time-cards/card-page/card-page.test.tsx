import type { Row } from '@demo/database/row';
import type { DemoUser } from '@demo/demo-users';
import { addWorkingShift } from '@demo/domains/shifts/add-working-shift';
import { screen, waitFor } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

async function startAtCard(status: string, as: DemoUser = 'planner') {
  const app = await startApp({ as });
  const card = app.demo.db
    .where('time-cards', { status })
    .findLast((each) => each.one('broker')?.id === '1') as Row;
  card.one('time-card-approval-audit')?.remove();
  const shiftAt = `/browse/branches/1/truckers/${card.one('trucker')?.id}/shifts/${card.one('tender-job-schedule-shift')?.id}`;

  return { ...app, card, shiftAt, cardAt: `${shiftAt}/time-cards/${card.id}` };
}

test('a locked card cannot be edited, nor can its shift get a second one; it can be audited', async () => {
  const { visit, router, user, demo, card, shiftAt, cardAt } = await startAtCard('approved');

  await visit(`${cardAt}/edit`);
  await screen.findByText('This time card cannot be edited.');
  await waitFor(() => expect(router.current?.address).toBe(cardAt));

  await visit(`${shiftAt}/time-cards/new`);
  await screen.findByText(/time card which already exists/);
  await waitFor(() => expect(router.current?.address).toBe(cardAt));

  // The mark shows before the page has reloaded. Otherwise a user might set it twice.
  await screen.findByRole('button', { name: 'Audit' });
  const release = demo.faults.hold({ method: 'GET', path: `/v1/time-cards/${card.id}` });
  await user.click(screen.getByRole('button', { name: 'Audit' }));
  await waitFor(() => expect(card.one('time-card-approval-audit')).toBeDefined());
  expect(screen.queryByRole('button', { name: 'Audit' })).toBeNull();
  release();

  await user.click(await screen.findByRole('button', { name: /^Edit Audit note/ }));
  await user.type(screen.getByRole('textbox', { name: 'Audit note' }), 'Matches the log');
  await user.click(screen.getByRole('button', { name: 'Save' }));
  await waitFor(() => expect(card.one('time-card-approval-audit')?.text('note')).toBe('Matches the log'));

  await user.click(screen.getByRole('button', { pressed: true }));
  await screen.findByRole('alertdialog', { name: 'Delete this audit?' });
});

test('a new card starts at a late check-in, also if that came after the page of the shift was loaded', async () => {
  const { visit, user, demo } = await startApp({ as: 'planner' });
  const { db } = demo;
  const { shift } = addWorkingShift(db, db.calendar.at(0, '05:00'));
  await visit(`/browse/branches/1/truckers/1/shifts/${shift.id}`);
  const enter = await screen.findByRole('link', { name: 'Enter Time Card' });

  db.add('service-events', {
    'tender-job-schedule-shift': shift,
    kind: 'ready_to_work',
    'occurred-at': db.calendar.at(0, '05:40'),
  });
  await user.click(enter);
  expect(await screen.findByRole('textbox', { name: 'Start: time' })).toHaveValue('05:40');
});

test('whoever enters the card of a driver who was replaced since the page was loaded reads so', async () => {
  const { visit, user, demo } = await startApp({ as: 'planner' });
  const { db } = demo;
  const { shift } = addWorkingShift(db, db.calendar.at(0, '05:00'));
  await visit(`/browse/branches/1/truckers/1/shifts/${shift.id}`);
  const enter = await screen.findByRole('link', { name: 'Enter Time Card' });

  const driver = db.all('users').find(({ id }) => id !== '5');
  shift.set({ 'seller-operations-contact': driver });
  await user.click(enter);
  await screen.findByText(`This time card counts for ${driver?.text('name')}, who has the shift by now.`);
  await screen.findByRole('textbox', { name: 'Start: time' });
});

test("the note of an audit is not shown to the trucker's people", async () => {
  const { visit, demo } = await startApp({ as: 'trucker' });
  const card = demo.db
    .where('time-cards', { status: 'approved', trucker: 1 })
    .find((each) => each.one('time-card-approval-audit')) as Row;
  card.one('time-card-approval-audit')?.set({ note: 'Watch this driver' });

  await visit(
    `/browse/branches/1/truckers/1/shifts/${card.one('tender-job-schedule-shift')?.id}/time-cards/${card.id}`,
  );
  await screen.findByRole('heading', { name: 'Details' });
  expect(screen.queryByText('Watch this driver')).toBeNull();
});

test('an invoiced card links to its invoice, and is unapproved only once that is voided', async () => {
  const { visit, demo, card, cardAt } = await startAtCard('approved');
  const invoice = demo.db.all('broker-invoices')[0];
  card.set({ invoices: [invoice] });

  await visit(cardAt);
  await screen.findByRole('link', { name: `Invoice #${invoice?.id}` });
  expect(screen.queryByRole('button', { name: 'Unapprove' })).toBeNull();

  invoice?.set({ status: 'voided' });
  await visit('/browse');
  await visit(cardAt);
  await screen.findByRole('button', { name: 'Unapprove' });
});

test("the driver's card is found although the shift's page was opened before it was entered", async () => {
  const { visit, router, networkIdle, demo } = await startApp({ as: 'planner' });
  const { db } = demo;
  const { shift } = addWorkingShift(db, db.calendar.at(-1, '07:00'));
  const shiftAt = `/browse/branches/1/truckers/${shift.one('accepted-trucker')?.id}/shifts/${shift.id}`;

  await visit(shiftAt);
  await networkIdle();
  const card = db.add('time-cards', { 'tender-job-schedule-shift': shift, status: 'submitted' });
  await visit(`${shiftAt}/time-cards/new`);

  await waitFor(() => expect(router.current?.address).toBe(`${shiftAt}/time-cards/${card.id}`));
});

test('a card can be entered by somebody who may not read those of its shift', async () => {
  const { visit, user, demo } = await startApp({ as: 'planner' });
  const { shift } = addWorkingShift(demo.db, demo.db.calendar.at(-1, '07:00'));
  const path = `/v1/tender-job-schedule-shifts/${shift.id}/time-cards`;
  demo.faults.add({ method: 'GET', path, status: 403 });

  const truckerAt = `/browse/branches/1/truckers/${shift.one('accepted-trucker')?.id}`;
  await visit(`${truckerAt}/shifts/${shift.id}/time-cards/new`);
  await user.click(await screen.findByRole('button', { name: 'Create' }));
  await waitFor(() => expect(shift.many('time-cards')).toHaveLength(1));
});

test('a changed card is saved before and after its lines, and an administrator who deletes it returns to the shift', async () => {
  const { visit, router, user, demo, card, shiftAt, cardAt } = await startAtCard('rejected', 'admin');

  await visit(`${cardAt}/edit`);
  const down = await screen.findByRole('textbox', { name: 'Down minutes' });
  await user.clear(down);
  await user.type(down, '25');
  await user.click(screen.getByRole('button', { name: 'Update' }));
  await screen.findByText('25min');

  const saves = demo.requests
    .filter(({ method }) => method === 'PATCH')
    .map(({ address }) => address.split('/')[2]);
  expect(saves.join(' ')).toMatch(/^time-cards (service-type-unit-of-measure-quantities )+time-cards$/);
  expect(card.number('down-minutes')).toBe(25);

  await visit(`${cardAt}/edit`);
  await user.click(await screen.findByRole('button', { name: 'Delete Time Card' }));
  await user.click(screen.getByRole('button', { name: 'Confirm Delete' }));
  await screen.findByText('Time Card has been destroyed.');
  await waitFor(() => expect(router.current?.address).toBe(shiftAt));
});

test('a new card keeps its quantities when the user leaves while it is being created', async () => {
  const { visit, user, demo } = await startApp({ as: 'planner' });
  const { db } = demo;
  const { shift, plan } = addWorkingShift(db, db.calendar.at(-1, '07:00'));
  const shiftAt = `/browse/branches/1/truckers/${shift.one('accepted-trucker')?.id}/shifts/${shift.id}`;
  db.add('job-production-plan-service-type-unit-of-measures', {
    'job-production-plan': plan,
    'service-type-unit-of-measure': db.where('service-type-unit-of-measures', {
      name: 'Transportation Ton',
    })[0],
  });

  await visit(`${shiftAt}/time-cards/new`);
  await user.type(await screen.findByRole('textbox', { name: 'Transportation / Ton' }), '42');
  const release = demo.faults.hold({ method: 'POST', path: '/v1/time-cards' });
  await user.click(screen.getByRole('button', { name: 'Create' }));
  await visit('/browse/branches/1');
  release();

  await waitFor(() =>
    expect(
      shift.many('time-cards.service-type-unit-of-measure-quantities').map((line) => line.number('quantity')),
    ).toContain(42),
  );
});

test("a card's photo opens on a page of its own, also one that was just added", async () => {
  const { visit, user, card, cardAt } = await startAtCard('rejected');
  card.db.add('file-attachments', { 'attached-to': card, 'file-name': 'ticket.jpg', 'object-key': 'ticket' });

  await visit(cardAt);
  await user.upload(
    (await screen.findByRole('button', { name: 'Add Files' })).parentElement?.querySelector(
      'input',
    ) as HTMLElement,
    new File(['x'], 'scale.png', { type: 'image/png' }),
  );
  await user.click(await screen.findByRole('link', { name: 'scale.png' }));
  await screen.findByRole('heading', { name: 'scale.png' });

  await visit(cardAt);
  await user.click(await screen.findByRole('link', { name: 'ticket.jpg' }));
  await screen.findByRole('heading', { name: 'ticket.jpg' });
});
