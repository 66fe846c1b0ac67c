import { ALL_RECORD_TYPES } from '@app/record-types/all-record-types';
import { scriptedStore } from '@testing/scripted-store';
import { expect, test } from 'vitest';

interface Shift {
  tickets?: readonly string[];
  checkIns?: readonly string[];
  expected?: number;
  hasCard?: boolean;
}

const TIME_CARD = 'active-driver-day.map.time-card';

const at = (time: string) => new Date(`2030-05-15T${time}:00Z`);

/** Returns the index of the active shift, or -1. */
function activeOf(...shifts: readonly Shift[]): number {
  const { store } = scriptedStore(ALL_RECORD_TYPES);
  const records = shifts.map(({ tickets = [], checkIns = [], expected, hasCard }) =>
    store.create('active-driver-day.map.tender-job-schedule-shift', {
      materialTransactions: tickets.map((time) =>
        store.create('active-driver-day.map.material-transaction', { transactionAt: at(time) }),
      ),
      serviceEvents: checkIns.map((time) =>
        store.create('active-driver-day.map.service-event', { occurredAt: at(time) }),
      ),
      timeCards: hasCard ? store.push({ data: { type: 'time-cards', id: '1' } }, TIME_CARD) : [],
      jobScheduleShift: store.create('active-driver-day.map.job-schedule-shift', {
        expectedMaterialTransactionCount: expected,
      }),
    }),
  );
  const day = store.create('active-driver-day.map.trucker-shift-set', { tenderJobScheduleShifts: records });

  return records.findIndex((shift) => shift === day.activeShift);
}

test.each<[string, Shift[], number]>([
  [
    'the one on which something happened last',
    [{ tickets: ['10:00'], checkIns: ['12:00'] }, { checkIns: ['11:00'] }],
    1,
  ],
  ['by the first check-in, of any kind', [{ checkIns: ['12:00', '09:00'] }, { checkIns: ['10:00'] }], 1],
  ['by the last ticket in their order', [{ tickets: ['13:00', '09:00'] }, { tickets: ['10:00'] }], 1],
  ['none with a card, even one without an end', [{ checkIns: ['11:00'], hasCard: true }], -1],
  ['none that has all of its tickets', [{ tickets: ['11:00'], expected: 1 }], -1],
  ['one that expects no tickets', [{ checkIns: ['11:00'], expected: 0 }], 0],
  ['one that does not say how many it expects', [{ tickets: ['08:00', '09:00', '10:00'] }], 0],
  ['none on which nothing has happened', [{}, { expected: 3 }], -1],
])('the shift under way is %s', (_, shifts, expected) => {
  expect(activeOf(...shifts)).toBe(expected);
});
