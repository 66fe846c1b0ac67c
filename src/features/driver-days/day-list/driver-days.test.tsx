import { parkingSitesOf } from '@features/driver-days/day-page/day-places';
import { overtimeOf } from '@features/driver-days/day-page/overtime';
import { addMinutes } from '@lib/dates/instant';
import { screen, waitFor, within } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';
import { matchesRecords } from './matches-list';
import type { IndexDriverDay } from './records/index-driver-day';
import { summarize } from './shift-summaries';
import { shiftWarnings } from './shift-warnings';

const AT = '/browse/branches/1/driver-days';
const START = new Date('2030-05-14T12:00:00Z');
const at = (minutes: number) => addMinutes(START, minutes);

function shift(from: number | null, to = 0) {
  const card = from === null ? [] : [{ startAt: at(from), endAtDate: at(to) }];
  return { impliedStartAt: START, jobScheduleShift: null, downMinutes: 0, timeCards: card };
}

test.each([
  ['a gap is slack', [shift(0, 60), shift(100, 160)], [{}, { shiftSlack: 40 }]],
  ['minutes on two cards are an overlap', [shift(0, 60), shift(45, 90)], [{}, { shiftOverlapMinutes: 15 }]],
  ['cards that meet have neither', [shift(0, 60), shift(60, 90)], [{}, {}]],
  ['a shift without a card parts the others', [shift(0, 60), shift(null), shift(30, 90)], [{}, {}, {}]],
])('%s', (_, shifts, expected) => {
  expect(
    summarize(shifts).map(({ shiftSlack, shiftOverlapMinutes }) => ({ shiftSlack, shiftOverlapMinutes })),
  ).toEqual(expected.map((each) => ({ shiftSlack: undefined, shiftOverlapMinutes: undefined, ...each })));
});

test('overtime counts from the longest threshold, and 0 means none', () => {
  const quantities = [
    { quantity: 1.5, isOvertimeHour: true },
    { quantity: 9, isOvertimeHour: false },
  ];
  const after = (hours: number | null) => ({
    hoursAfterWhichOvertimeApplies: hours,
    timeCards: [{ serviceTypeUnitOfMeasureQuantities: quantities }],
  });

  expect(overtimeOf([after(8), after(10)], 11)).toEqual({ total: 1, allocated: 3 });
  expect(overtimeOf([after(0), after(null)], 11)).toMatchObject({ total: 0 });
});

test('a card is warned of what the shift tells otherwise, once the server has told it', () => {
  const card = { startAt: at(0), endAtDate: at(60), downMinutes: 5 };
  const meta = {
    ready_to_work: null,
    shift_implied_time_card_start_at: at(10).toISOString(),
    last_material_transaction_at: at(70).toISOString(),
    estimated_down_minutes: 20,
  };

  expect(shiftWarnings({ startAt: START, meta: {} }, card, at(90))).toEqual([]);
  expect(shiftWarnings({ startAt: START, meta }, card, at(90))).toEqual([
    'No check-in',
    'Starts before the check-in',
    'Ends before the last ticket',
    '20 min down are not on the card',
  ]);
});

test('a planner finds the day whose cards overlap, and opens it', async () => {
  const { user, demo, visit } = await startApp({ as: 'planner' });
  const { calendar } = demo.db;
  await visit(`${AT}?startOn=${calendar.day(-6)}&endOn=${calendar.day(-4)}&showShiftOverlaps=true`);

  const overlap = await screen.findByText('Overlaps 30 min');
  const shifts = within(overlap.closest('ul') ?? document.body);
  expect(shifts.getByRole('link', { name: /Ramp Widening/ })).toBeVisible();
  const name = overlap.closest('ul')?.getAttribute('aria-label')?.replace('Shifts of ', '') ?? '';

  await user.type(screen.getByRole('searchbox', { name: /Job Name/ }), 'Shoulder Stone');
  await waitFor(() => expect(screen.getAllByRole('link', { name: /Shoulder Stone/ })).toHaveLength(1));
  await user.click(screen.getByRole('link', { name }));

  expect((await screen.findByText('Overtime')).parentElement).toHaveTextContent('4h, 45min');
  expect(screen.getByText('Overlaps 30 min')).toBeVisible();
});

test("a plan's incident counts on the shift that it names", async () => {
  const { demo, visit } = await startApp({ as: 'planner' });
  const shift = demo.db.all('time-cards').flatMap((card) => card.one('tender-job-schedule-shift') ?? [])[0];
  const day = shift?.one('trucker-shift-set');
  demo.db.add('incidents', {
    subject: shift?.one('job-schedule-shift.job.job-production-plan'),
    'tender-job-schedule-shift': shift,
    'start-at': at(0).toISOString(),
    'end-at': at(37).toISOString(),
  });

  await visit(`${AT}/${day?.id}`);
  expect(await screen.findByText(/37 min of incidents/)).toBeVisible();
});

test('the filters also hold for the days of the night before', () => {
  const shifts = [{ trailerId: '5', jobProductionPlan: { businessUnitId: '7' } }];
  const day = { driverId: '1', truckerId: '2', tenderJobScheduleShifts: shifts } as unknown as IndexDriverDay;
  const none = {
    drivers: '',
    truckers: '',
    trailerClassifications: '',
    tractors: '',
    trailers: '',
    businessUnits: '',
  };
  const matches = (chosen: Partial<typeof none>) => matchesRecords(day, { ...none, ...chosen });

  expect([{}, { drivers: '3,1' }, { truckers: '2', trailers: '5', businessUnits: '7' }].map(matches)).toEqual(
    [true, true, true],
  );
  expect([{ drivers: '11' }, { drivers: '1', truckers: '3' }, { tractors: '5' }].map(matches)).toEqual([
    false,
    false,
    false,
  ]);
});

test('reloading the list refreshes what it has, and asks for the rest once', async () => {
  const { user, demo, visit, answered } = await startApp({ as: 'planner', at: AT });
  await screen.findAllByRole('list', { name: /^Shifts of/ });
  await answered();

  const asked = demo.requests.length;
  await visit(`${AT}?withMissingTimeCardApprovals=true`);
  await answered();
  const days = demo.requests
    .slice(asked)
    .filter(({ address }) => address.startsWith('/v1/trucker-shift-sets?'));
  expect(days.map(({ address }) => /filter\[(not_id|id)\]/.exec(address)?.[1])).toEqual(['not_id', 'id']);
  expect(user).toBeDefined();
});

test('each parking site of the trips is listed once', () => {
  const site = (id: string, type: string) => ({ id, isA: (name: string) => name === type });
  const [yard, job] = [site('1', 'parking-site'), site('1', 'job-site')];
  const trips = [
    { origin: yard, destination: job },
    { origin: job, destination: yard },
    { origin: job, destination: job },
  ] as unknown as Parameters<typeof parkingSitesOf>[0];

  expect(parkingSitesOf(trips)).toEqual([yard]);
});
