import { formatDay } from '@lib/dates/format-in-zone';
import { sumBy } from '@lib/numbers/statistics';
import { screen, within } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

const MONITOR = '/browse/branches/1/monitor';
const figure = (label: string) => screen.getByText(label, { selector: 'dt' }).nextSibling?.textContent;

test('a billable unit has its quantities of the period, and without a unit nothing is asked for', async () => {
  const { demo, visit } = await startApp({
    as: 'planner',
    at: `${MONITOR}/service-type-unit-of-measure-report`,
  });
  await screen.findByText('Choose a unit');
  const { db } = demo;
  const [unit] = db.where('service-type-unit-of-measures', { name: 'Transportation Hour' });
  const day = db.calendar.day(-1);
  const lines = db
    .where('service-type-unit-of-measure-quantities', { 'service-type-unit-of-measure': unit })
    .filter((line) => line.one('quantifies')?.one('broker')?.id === '1')
    .filter((line) => db.calendar.dayOf(line.one('quantifies')?.text('start-at') ?? '') === day);

  await visit(`${MONITOR}/service-type-unit-of-measure-report?startOn=${day}&endOn=${day}&stuom=${unit?.id}`);
  const table = await screen.findByRole('table', { name: 'Time Cards' });

  // The table also has a row for its header and one for its total.
  expect(within(table).getAllByRole('row')).toHaveLength(lines.length + 2);
  const adjustments = sumBy(
    lines,
    (line) => line.number('rate-adjustments-amount-broker') * line.number('quantity-broker'),
  );
  expect(adjustments).toBeGreaterThan(0);
  expect(figure('Rate Adjustments')).toBe(`$${adjustments.toFixed(2)}`);
});

test('work that begins after midnight has the date at its job, although the branch has the day before', async () => {
  const { demo, visit } = await startApp({ as: 'planner', at: MONITOR });
  const { db } = demo;
  const [line] = db
    .where('service-type-unit-of-measure-quantities', {})
    .filter((each) => each.one('quantifies')?.one('broker')?.id === '1');
  const card = line?.one('quantifies');
  const plan = card?.one('tender-job-schedule-shift.job-schedule-shift.job.job-production-plan');
  plan?.set({ 'time-zone-id': 'America/New_York' });
  card?.set({ 'start-at': db.calendar.at(-1, '23:30') });

  const unit = line?.one('service-type-unit-of-measure')?.id;
  const days = `startOn=${db.calendar.day(-2)}&endOn=${db.calendar.today}`;
  await visit(`${MONITOR}/service-type-unit-of-measure-report?${days}&stuom=${unit}`);

  const [id] = await screen.findAllByRole('cell', { name: card?.id });
  expect(id?.closest('tr')).toHaveTextContent(formatDay(db.calendar.today, 'll'));
});
