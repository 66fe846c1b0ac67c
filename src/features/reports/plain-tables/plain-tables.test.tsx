/*
 * Runs the whole app against a demo server to test two reports: the quantities of a billable unit,
 * and the selection of a driver. Expected figures are computed from the demo database instead of
 * being written down, so they follow its data. Each test starts its own app, so faults and
 * selections do not carry over.
 */
import { sumBy } from '@lib/numbers/statistics';
import { screen, waitFor, within } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

const MONITOR = '/browse/branches/1/monitor';
/**
 * Finds a figure by its label: the label is a dt element, and the value is the node right after
 * it. An unknown label throws.
 */
const figure = (label: string) => screen.getByText(label, { selector: 'dt' }).nextSibling?.textContent;

test('a billable unit has its quantities of the period, and without a unit nothing is asked for', async () => {
  const { demo, visit } = await startApp({
    as: 'planner',
    at: `${MONITOR}/service-type-unit-of-measure-report`,
  });
  // Waiting for this prompt shows that the report opens without a unit.
  await screen.findByText('Choose a unit');
  const { db } = demo;
  const [unit] = db.where('service-type-unit-of-measures', { name: 'Transportation Hour' });
  const day = db.calendar.day(-1);
  // These filters repeat what the address below asks for: one unit, branch 1, and a single day as
  // both start and end.
  const lines = db
    .where('service-type-unit-of-measure-quantities', { 'service-type-unit-of-measure': unit })
    .filter((line) => line.one('quantifies')?.one('broker')?.id === '1')
    .filter((line) => db.calendar.dayOf(line.one('quantifies')?.text('start-at') ?? '') === day);

  await visit(`${MONITOR}/service-type-unit-of-measure-report?startOn=${day}&endOn=${day}&stuom=${unit?.id}`);
  const table = await screen.findByRole('table', { name: 'Time Cards' });

  // Its head and its total are rows too.
  expect(within(table).getAllByRole('row')).toHaveLength(lines.length + 2);
  // The adjustment is an amount per unit, so it is multiplied by the line's quantity before
  // adding: 2 on a quantity of 8 contributes 16.
  const adjustments = sumBy(
    lines,
    (line) => line.number('rate-adjustments-amount-broker') * line.number('quantity-broker'),
  );
  // Guards the next check. With a sum of zero, a report that ignored the adjustments could still
  // pass.
  expect(adjustments).toBeGreaterThan(0);
  expect(figure('Rate Adjustments')).toBe(`$${adjustments.toFixed(2)}`);
});

test('choosing the chosen driver again clears the choice', async () => {
  const { user, router } = await startApp({
    as: 'trucker',
    at: '/browse/branches/1/truckers/1/monitor/driver-selection-report',
  });
  const driver = await screen.findByRole('button', { name: 'Elena Ferrell' });

  await user.click(driver);
  await screen.findByRole('table', { name: 'Days of Elena Ferrell' });
  // The choice lives in the address, so it is checked there as well as on the page.
  expect(router.current?.query.selectedDriverId).toBeTruthy();

  await user.click(screen.getByRole('button', { name: 'Elena Ferrell' }));
  // The table goes away only after the click has been processed, so its absence has to be waited
  // for.
  await waitFor(() => expect(screen.queryByRole('table', { name: 'Days of Elena Ferrell' })).toBeNull());
  expect(router.current?.query.selectedDriverId).toBeUndefined();
});

test("a driver's days never stand under another driver's name", async () => {
  const { user, demo } = await startApp({
    as: 'trucker',
    at: '/browse/branches/1/truckers/1/monitor/driver-selection-report',
  });
  const drivers = within(await screen.findByRole('table', { name: 'Drivers' }));
  // Takes drivers that are not chosen yet, because clicking a chosen one would clear the choice.
  const [first, second] = drivers.getAllByRole('button', { pressed: false });
  if (!first || !second) throw new Error('Too few drivers');

  await user.click(first);
  await screen.findByRole('table', { name: /^Days of/ });
  // The fault hits one request only. It has to be added after the first driver's days have
  // appeared, or that load would use it up.
  demo.faults.add({ method: 'POST', path: '/v1/shift-summaries', status: 422, detail: 'Not now', times: 1 });
  await user.click(second);

  await screen.findByText('Not now');
  // The pattern matches any driver's table, so neither the first driver's old days nor a table for
  // the second may remain after the failure.
  expect(screen.queryByRole('table', { name: /^Days of/ })).toBeNull();
});
