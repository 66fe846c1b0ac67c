import { addMinutes } from '@lib/dates/instant';
import { CHICAGO, NEW_YORK } from '@testing/zones';
import { expect, test } from 'vitest';
import { canCheckIn, summarizeCheckIns } from '../check-in/check-in-rules';
import { shiftsByStartTime } from '../tender-shifts/shifts-by-start-time';
import { canCheckOut, eventKindsForShiftStatus, type ProgressingShift, shiftStatus } from './shift-progress';

const NOW = new Date('2026-06-10T12:00:00Z');
const inMinutes = (minutes: number) => addMinutes(NOW, minutes);

const card = (status: string, submitAt: Date | null = null, isNew = false) => ({
  timeCards: [{ status, submitAt, isNew }],
});
const CHECKED_IN = { serviceEvents: [{ isNew: false }] };

test.each<[string, number, Partial<ProgressingShift>]>([
  ['created', 121, {}],
  ['upcoming', 119, {}],
  ['started', -1, {}],
  ['started', -1, { serviceEvents: [{ isNew: true }] }],
  ['has-check-in', 30, { ...CHECKED_IN, ...card('editing', null, true) }],
  ['is-over-max-hours', -18 * 60 - 1, CHECKED_IN],
  ['time-card-not-submitted', -2000, card('rejected')],
  ['time-card-pre-approving', -60, card('rejected', NOW)],
  ['time-card-submitted', -60, card('submitted')],
  ['time-card-approved', -60, card('approved')],
  ['shift-cancelled', -60, { cancelledAt: NOW, ...card('approved') }],
])('a shift is %s when it starts in %i minutes with %o', (status, minutes, values) => {
  const shift = {
    startAt: inMinutes(minutes),
    cancelledAt: null,
    serviceEvents: [],
    timeCards: [],
    ...values,
  };

  expect(shiftStatus(shift, NOW)).toBe(status);
  expect(eventKindsForShiftStatus(shiftStatus(shift, NOW)).includes('check-in')).toBe(
    ['upcoming', 'started'].includes(status),
  );
});

test('a driver checks in from two hours before the start, and checks out after it unless the foreman enters the hours', () => {
  const driver = { isAdmin: false, now: NOW };
  const admin = { isAdmin: true, now: NOW };
  const shift = (minutes: number, process = 'admin', isExpectingDriverFieldApprovalTimeCard = false) => ({
    startAt: inMinutes(minutes),
    jobProductionPlan: { defaultTimeCardApprovalProcess: process, isExpectingDriverFieldApprovalTimeCard },
  });

  expect([
    canCheckIn(shift(120), driver),
    canCheckIn(shift(120.02), driver),
    canCheckIn(shift(999), admin),
  ]).toEqual([true, false, true]);
  expect([
    canCheckOut(shift(-1), driver),
    canCheckOut(shift(1), driver),
    canCheckOut(shift(-1, 'field'), driver),
    canCheckOut(shift(-1, 'field', true), driver),
    canCheckOut(shift(1, 'field'), admin),
  ]).toEqual([true, false, false, true, true]);
});

test('a check-in within the first minute is on time, and a shift that has not started is not missing', () => {
  const shift = (start: number, checkIn?: number) => ({
    startAt: inMinutes(start),
    acceptedBrokerTenderJobScheduleShift: {
      readyToWorkServiceEvent: checkIn === undefined ? null : { occurredAt: inMinutes(checkIn) },
    },
  });
  const [punctual, late, missing, ahead] = [shift(-60, -59.02), shift(-60, -59), shift(-5), shift(5)];

  expect(summarizeCheckIns([ahead, missing, late, punctual], NOW)).toEqual({
    shiftsHaveStarted: true,
    checkedIn: [late, punctual],
    lateCheckIns: [late],
    notCheckedIn: [missing],
    notStarted: [ahead],
  });
});

test('shifts that start at one local time are one group, whatever their zones', () => {
  const chicago = { startAt: new Date('2026-06-10T12:30:00Z'), timeZoneId: CHICAGO } as const;
  const newYork = { startAt: new Date('2026-06-10T11:30:00Z'), timeZoneId: NEW_YORK } as const;
  const night = { startAt: new Date('2026-06-11T00:30:00Z'), timeZoneId: CHICAGO } as const;

  expect(shiftsByStartTime([night, chicago, newYork])).toEqual([
    { time: '07:30pm', shifts: [night] },
    { time: '07:30am', shifts: [newYork, chicago] },
  ]);
});
