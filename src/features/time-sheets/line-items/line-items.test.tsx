import { sumBy } from '@lib/numbers/statistics';
import { IdleDetector } from '@platform/idle/idle-detector';
import { act, screen, waitFor, within } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

test.each([
  ['time-sheet-line-items?startOn=2026-06-10&endOn=2026-06-10', 'time-sheet-line-items'],
  ['monitor/crew-time-sheets-report?startAt=2026-06-10&endAt=2026-06-10', 'time-sheet-line-items'],
  ['monitor/tender-acceptance-report?startOnMin=2026-06-10&startOnMax=2026-06-10', 'broker-tenders'],
])('the days are the branch’s, also when the first page to be opened is %s', async (page, resource) => {
  let release = () => {};
  const { demo } = await startApp({
    as: 'operations',
    at: `/browse/branches/1/${page}`,
    prepare({ db, faults }) {
      db.get('brokers', 1).set({ 'default-time-zone-id': 'Pacific/Kiritimati' });
      release = faults.hold({ path: '/v1/brokers/1' });
    },
  });
  release();

  const starts = () =>
    demo.requests.flatMap(({ address }) =>
      address.startsWith(`/v1/${resource}?`)
        ? (/(?<=filter\[start[-_]at[-_]min\]=)[^&]*/.exec(decodeURIComponent(address)) ?? [])
        : [],
    );

  await waitFor(() => expect(starts()).not.toEqual([]));
  expect(starts()).toEqual(['2026-06-09T10:00:00.000Z']);
});

test('a list of the machines alone still says who ran them', async () => {
  const { app, demo, visit, user } = await startApp({ as: 'planner', at: '/browse' });
  const run = demo.db.all('time-sheet-line-items').find((line) => {
    const machine = line.one('equipment-requirement');
    return machine && demo.db.all('time-sheets').some((sheet) => sheet.one('subject') === machine);
  });
  const name = run?.one('equipment-requirement.resource')?.text('nickname') ?? '';
  const day = demo.db.calendar.dayOf(run?.text('start-at') ?? '');

  await visit(`/browse/branches/1/time-sheet-line-items?startOn=${day}&endOn=${day}&perspective=equipment`);
  await user.click(await screen.findByRole('button', { name: new RegExp(`Details of ${name}`) }));
  const labor = within(await screen.findByRole('table', { name: 'Labor with These Machines' }));
  await labor.findByText(run?.one('time-sheet.subject.resource')?.text('nickname') ?? '');

  run?.one('time-sheet')?.set({ status: 'rejected' });
  act(() => void (app.use(IdleDetector).returnCount += 1));
  await labor.findByText('Rejected');
});

test('the total of the crew hours leaves out rejected time sheets, unless the user selects those', async () => {
  const { demo, visit } = await startApp({ as: 'operations', at: '/browse' });
  const line = demo.db
    .all('time-sheet-line-items')
    .find((each) => each.one('time-sheet.subject')?.is('labor-requirements'));
  line?.one('time-sheet')?.set({ status: 'rejected' });
  const day = demo.db.calendar.dayOf(line?.text('start-at') ?? '');
  const page = `/browse/branches/1/monitor/crew-time-sheets-report?startAt=${day}&endAt=${day}`;
  const hoursOn = async (address: string) => {
    await visit(address);
    const table = within(await screen.findByRole('table', { name: 'Labor hours' }));
    const column = table.getAllByRole('columnheader').findIndex((cell) => cell.textContent === 'Hours');
    const cells = table.getAllByRole('row').map((row) => row.children[column]?.textContent);
    return { sum: sumBy(cells.slice(1, -1), Number), total: Number(cells.at(-1)) };
  };

  const rejected = await hoursOn(`${page}&status=rejected`);
  expect(rejected.total).toBeGreaterThan(0);
  expect(rejected.total).toBeCloseTo(rejected.sum);
  const all = await hoursOn(page);
  expect(all.total).toBeCloseTo(all.sum - rejected.sum, 1);
});
