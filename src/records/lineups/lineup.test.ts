import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';

test.each([
  ['2026-06-10', 'day', '2026-06-10T09:00Z', '2026-06-10T19:59Z'],
  ['2026-06-10', 'night', '2026-06-10T20:00Z', '2026-06-11T08:59Z'],
  // Daylight saving time ends during this night.
  ['2026-10-31', 'night', '2026-10-31T20:00Z', '2026-11-01T09:59Z'],
] as const)(
  'the window of %s by %s follows at once, in any order of setting',
  async (date, timeLabel, first, last) => {
    const { store } = await startServices();
    const expected = { date, timeLabel, startAtMin: new Date(first), startAtMax: new Date(last) };

    expect(store.create('lineup', { date, timeLabel })).toMatchObject(expected);

    expect(store.create('lineup', { timeLabel, date })).toMatchObject(expected);
  },
);

test('a date alone makes no window, and a saved lineup reads its day back from its window', async () => {
  const { store, demo } = await startServices();
  const lineup = store.create('lineup', { customerId: '1', date: '2026-06-20' });
  expect(lineup.date).toBe('2026-06-20');
  expect(lineup.startAtMin).toBeNull();

  lineup.timeLabel = 'night';
  await lineup.save();
  expect(demo.db.get('lineups', lineup.id).text('start-at-min')).toBe('2026-06-20T20:00:00.000Z');
  expect(lineup.name).toBe('Sat, Jun 20 Night');

  lineup.date = '2026-06-19';
  lineup.rollback();
  expect([lineup.date, lineup.timeLabel]).toEqual(['2026-06-20', 'night']);
});

test('a plan can leave its lineup only until one of its shifts is dispatched', async () => {
  const { store } = await startServices();
  const entryOf = async (id: string) =>
    (await store.find('job-production-plan', id, { include: 'lineup-job-production-plan' }))
      .lineupJobProductionPlan;

  expect(await entryOf('2')).toMatchObject({ isDeletable: false, jobProductionPlanStartTime: '07:00' });
  expect(await entryOf('5')).toMatchObject({ isDeletable: true });
});

test.each([
  'lineup',
  'lineup-view-only.lineup',
  'lineup.list.lineup',
  'job-production-plan.lineup-list.lineup',
] as const)(
  'a night lineup of a customer without a time zone has its day and its label as %s',
  async (type) => {
    const { store, demo } = await startServices();
    demo.db.get('customers', 1).set({ 'default-time-zone-id': null });
    const { startAtMin, startAtMax } = store.create('lineup', { date: '2026-06-20', timeLabel: 'night' });
    const { id } = demo.db.add('lineups', {
      customer: 1,
      'start-at-min': startAtMin?.toISOString(),
      'start-at-max': startAtMax?.toISOString(),
    });

    const lineup = await store.find(type, id, { include: 'customer' });
    expect(lineup.timeLabel).toBe('night');
    if ('date' in lineup) expect(lineup.date).toBe('2026-06-20');
  },
);

test.each([
  ['day', '2026-06-20T08:00Z', '2026-06-20T18:59Z'],
  ['night', '2026-06-20T19:00Z', '2026-06-21T07:59Z'],
] as const)('a %s lineup that was cut by a clock further east stays one', async (timeLabel, first, last) => {
  const { store } = await startServices();
  const window = { startAtMin: new Date(first), startAtMax: new Date(last) };

  expect(store.create('lineup', window)).toMatchObject({ date: '2026-06-20', timeLabel });
});

test('the light copy of a new lineup is of the day, unless its creator says otherwise', async () => {
  const { store } = await startServices();
  const lineup = store.create('lineup-view-only.lineup');
  expect(lineup.timeLabel).toBe('day');

  lineup.timeLabel = 'night';
  expect(lineup.time?.startHour).toBe(15);
});
