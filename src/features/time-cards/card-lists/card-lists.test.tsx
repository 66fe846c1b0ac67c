import { addToDay } from '@lib/dates/day';
import { countOf } from '@lib/text/pluralize';
import { IdleDetector } from '@platform/idle/idle-detector';
import { act, screen, waitFor, within } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

test('the approvals can be narrowed to cards that were approved again', async () => {
  await startApp({
    as: 'planner',
    at: '/browse/branches/1/time-card-approvals?approvalCount=2',
    prepare({ db }) {
      const card = db
        .where('time-cards', { status: 'approved' })
        .find((each) => each.one('broker')?.id === '1');
      db.add('time-card-status-changes', {
        'time-card': card,
        status: 'approved',
        'changed-at': db.calendar.now,
      });
    },
  });

  await screen.findByText('Approved 2 times');
  expect(
    within(screen.getByRole('list', { name: 'Approved time cards' })).getAllByRole('listitem'),
  ).toHaveLength(1);
});

test('processed time changes show only on request', async () => {
  const { user } = await startApp({ as: 'planner', at: '/browse/branches/1/time-card-time-changes' });

  await screen.findByText('Not processed');
  expect(screen.queryByText(/Lunch was not entered/)).toBeNull();

  await user.click(screen.getByRole('switch', { name: 'Show processed changes' }));
  expect(await screen.findByText(/Lunch was not entered/)).toBeDefined();
});

test("a driver's summary ends today, also on a phone that was on yesterday", async () => {
  const summary = '/browse/users/5/time-card-summary';
  const { clock, demo, visit } = await startApp({ at: summary });
  await screen.findByRole('table', { name: 'Hours' });
  await visit('/browse/users/5');
  clock.advance(24 * 3_600_000);

  await visit(summary);
  const asked = demo.requests.findLast(({ address }) => address.startsWith('/v1/time-cards?'));
  expect(asked?.address).toContain(`filter[shift-date-max]=${demo.db.calendar.day(0)}`);
});

test('time changes that wait are applied to their cards, unless they came in unread or a colleague was faster', async () => {
  const { app, networkIdle, user, demo } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/time-card-time-changes',
  });
  const enterAndReturn = async (comment: string) => {
    const row = demo.db.add('time-card-time-changes', { 'time-card': change?.one('time-card'), comment });
    act(() => void (app.use(IdleDetector).returnCount += 1));
    await networkIdle();
    return row;
  };
  const [change, ...others] = demo.db.where('time-card-time-changes', { 'is-processed': false });
  const wanted = change?.get('time-changes-attributes') as { end_at: string };
  const processSelected = async () => {
    await user.click(await screen.findByRole('checkbox', { name: 'Select all' }));
    await user.click(screen.getByRole('button', { name: 'Process' }));
    await user.click(await screen.findByRole('button', { name: 'Process Changes' }));
  };

  await processSelected();
  await screen.findByText(`${countOf(others.length + 1, 'time change')} processed.`);
  expect(change?.one('time-card')?.text('end-at')).toBe(wanted.end_at);
  await screen.findByText('No change is waiting to be processed');

  const late = await enterAndReturn('Late');
  await screen.findByText(/^Late/);
  // While the user reads this one, no other joins it. "Select all" would apply that one, too.
  await enterAndReturn('Unread');
  expect(screen.queryByText(/^Unread/)).toBeNull();
  late.set({ 'is-processed': true });
  await processSelected();
  await screen.findByText(/now processed. Nothing was changed/);
});

test('of two time changes that wait for one card, the later one holds', async () => {
  const { user, demo, visit } = await startApp({ as: 'planner', at: '/browse' });
  const { db } = demo;
  const [change] = db.where('time-card-time-changes', { 'is-processed': false });
  const card = change?.one('time-card');
  const endAt = db.calendar.minutesAfter(30, card?.text('end-at'));
  db.add('time-card-time-changes', {
    'time-card': card,
    comment: 'No, half an hour',
    'time-changes-attributes': { ...(change?.get('time-changes-attributes') as object), end_at: endAt },
  });

  await visit('/browse/branches/1/time-card-time-changes');
  await user.click(await screen.findByRole('checkbox', { name: 'Select all' }));
  await user.click(screen.getByRole('button', { name: 'Process' }));
  await user.click(await screen.findByRole('button', { name: 'Process Changes' }));
  await screen.findByText('2 time changes processed.');
  expect(card?.text('end-at')).toBe(endAt);
});

test('a time change that waits does not undo what a colleague has corrected since the list was loaded', async () => {
  const { user, demo } = await startApp({ as: 'planner', at: '/browse/branches/1/time-card-time-changes' });
  const [change] = demo.db.where('time-card-time-changes', { 'is-processed': false });
  const card = change?.one('time-card');
  const wanted = change?.get('time-changes-attributes') as { end_at: string };
  const corrected = demo.db.calendar.minutesAfter(45, wanted.end_at);
  const process = async () => {
    await user.click(screen.getByRole('button', { name: 'Process' }));
    await user.click(await screen.findByRole('button', { name: 'Process Changes' }));
  };

  await user.click(await screen.findByRole('checkbox', { name: 'Select all' }));
  card?.set({ 'end-at': corrected });
  await process();
  await screen.findByText(/now out of date. Nothing was changed/);
  expect(card?.text('end-at')).toBe(corrected);

  // The list now says what the change would do to the corrected times.
  await screen.findByText(/\(-45min\)/);
  await process();
  await screen.findByText('1 time change processed.');
  expect(card?.text('end-at')).toBe(wanted.end_at);
});

test("a driver's summary begins two months back, and lists the shifts that lack a card on request", async () => {
  const { demo, router, user } = await startApp({ at: '/browse/users/5/time-sheets-summary' });

  await screen.findByRole('table', { name: 'Hours' });

  expect(router.current?.name).toContain('time-card-summary');
  const today = demo.db.calendar.dayOf(demo.db.calendar.now);
  const asked = demo.requests.findLast(({ address }) => address.startsWith('/v1/time-cards?'));
  expect(asked?.address).toContain(
    `filter[shift-date-min]=${addToDay(`${today.slice(0, 7)}-01`, { months: -2 })}`,
  );

  await screen.findByRole('list', { name: 'Shifts' });
  await pickOption(user, 'Time cards', 'Without time cards');
  await waitFor(() =>
    expect(demo.requests.at(-1)?.address).toMatch(
      /tender-job-schedule-shifts\?.*filter\[on-time-card\]=false/,
    ),
  );
  expect(demo.requests.filter(({ address }) => address.startsWith('/v1/time-cards?'))).toHaveLength(1);
});

test('drivers who come from the user menu see their own hours and shifts', async () => {
  await startApp({ as: 'driver', at: '/browse/users/me/time-card-summary' });

  await screen.findByRole('table', { name: 'Hours' });
  await screen.findByRole('list', { name: 'Shifts' });
});
