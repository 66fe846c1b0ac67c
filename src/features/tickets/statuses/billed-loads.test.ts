import { spawn } from '@core/tasks/spawn';
import { Store } from '@data/store/store';
import { flashTexts } from '@testing/flash-texts';
import { startApp } from '@testing/start-app';
import { assert, expect, test } from 'vitest';
import { changeStatus } from './ticket-status';

test.each([
  ['rejects a load', 'accepted', 'rejected'],
  ['accepts a load late', 'submitted', 'accepted'],
] as const)('whoever %s is told of the invoices on which its shift is billed', async (_, before, after) => {
  const { app, demo } = await startApp({ as: 'planner', at: '/browse/branches/1/invoices' });
  const invoice = demo.db.all('trucker-invoices')[0];
  const row = invoice?.one('time-cards.tender-job-schedule-shift.material-transactions');
  const unit = demo.db
    .all('service-type-unit-of-measures')
    .find((each) => each.text('name') === 'Transportation Ton');
  assert(row);
  row.set({ status: before });
  invoice
    ?.one('time-cards.service-type-unit-of-measure-quantities')
    ?.set({ 'service-type-unit-of-measure': unit });

  const ticket = await app.use(Store).find('material-transaction', row.id, { include: 'trip' });
  await spawn(ticket, () => changeStatus(ticket, after, null));

  expect(row.text('status')).toBe(after);
  expect(flashTexts(app)).toEqual([
    expect.stringMatching(new RegExp(`billed on .*invoice #${invoice?.id}\\b`)),
  ]);
});
