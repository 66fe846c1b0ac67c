import { crewIsActiveOn } from '@records/crews/crew-is-active-on';
import { expect, test } from 'vitest';
import { conceptOf } from './plan-concept';
import { costCodeSegments, totalSegmentPlannedMinutes } from './segment-minutes';

const evening = {
  startOn: '2026-05-14',
  startTime: '19:30',
  startTimeOffsetMins: 30,
  timeZoneId: 'utc',
  jobProductionPlanSegments: [
    { sequenceIndex: 1, plannedMinutes: 30, quantity: 0 },
    { sequenceIndex: 0, plannedMinutes: 600, quantity: 1000 },
  ],
} as const;

test('a concept chains its segments in sequence from the offset start', () => {
  const concept = conceptOf(evening);

  expect(concept.segments).toMatchObject([
    { startTime: new Date('2026-05-14T20:00Z'), quantityPerHour: 100 },
    { startTime: new Date('2026-05-15T06:00Z'), quantityPerHour: null },
  ]);
  expect(concept).toMatchObject({
    lastSegmentEndTime: new Date('2026-05-15T06:30Z'),
    resolvedGoalQuantity: 1000,
    resolvedGoalHours: 630,
    maxProductionRate: 100,
  });
});

test('a concept without a start time has no times', () => {
  expect(conceptOf({ ...evening, startTime: null })).toMatchObject({
    startAt: null,
    lastSegmentEndTime: null,
  });
});

test('only neighbouring segments join under a cost code', () => {
  const segments = ['A', 'A', 'B', 'A', null, null].map((id) => ({
    costCode: id ? { id } : null,
    plannedMinutes: 10,
  }));

  expect(costCodeSegments(segments).map((group) => [group.costCode?.id, group.plannedMinutes])).toEqual([
    ['A', 20],
    ['B', 10],
    ['A', 10],
    [undefined, 20],
  ]);
  expect(totalSegmentPlannedMinutes(segments)).toBe(60);
});

test.each([
  ['2026-05-10', 0],
  ['2026-05-11', 2],
  ['2026-05-13', 1],
  ['2026-05-14', 0],
])('on %s, %d requirements are active', (day, count) => {
  const requirements = [
    { startOnEffective: '2026-05-11', endOnEffective: '2026-05-13' },
    { startOnEffective: '2026-05-11', endOnEffective: null },
  ];

  expect(crewIsActiveOn(day, requirements)).toHaveLength(count);
});
