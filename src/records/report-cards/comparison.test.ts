import { expect, test } from 'vitest';
import { Comparison } from './comparison';
import { convertScoreToGrade } from './report-card';
import type { Dimension } from './subjects';

const about = { title: '', description: '' };
const dimensions: Dimension[] = [
  { ...about, weight: 3, metric: 'on_time' },
  { ...about, weight: 1, calculation: (headers, row) => 1 - Number(row[headers.indexOf('late')]) },
];

test('grades each subject that worked, and weighs them by their shifts', () => {
  const comparison = new Comparison({ subject: 'Driver', level: ['driver', 'trucker'], dimensions });
  comparison.buildReportCards({
    headers: ['driver', 'driver_name', 'trucker', 'shift_count', 'on_time', 'late'],
    values: [
      [1, 'Ann', 7, '6', '1', 0.2],
      [2, 'Bob', 7, 2, null, 0],
      [3, 'Idle', 7, 0, 1, 0],
      [4, null, null, 5, 1, 0],
    ],
  });

  const [ann, bob] = comparison.reportCards;
  expect(comparison.reportCards.map(({ label, levelId, grade }) => [label, levelId, grade])).toEqual([
    ['Ann, 7', 1, 'A'],
    ['Bob, 7', 2, 'F'],
  ]);
  expect(ann?.score).toBeCloseTo(0.95);
  expect(bob?.opportunity).toBe(1.5);
  expect(comparison.score).toBeCloseTo((6 * 0.95 + 2 * 0.25) / 8);
});

test('has no score without work or without weights', () => {
  const comparison = new Comparison({
    subject: 'Date',
    level: 'date',
    dimensions: [{ ...about, weight: 0, metric: 'x' }],
  });
  expect(comparison.score).toBeUndefined();

  comparison.buildReportCards({ headers: ['date', 'shift_count'], values: [['2026-06-10', 3]] });
  expect(comparison.reportCards[0]).toMatchObject({
    score: undefined,
    opportunity: undefined,
    grade: undefined,
  });
});

test('a grade begins at its lowest score', () => {
  expect([0.3 * 3, 0.8999, 0.7, 0.6, 0].map(convertScoreToGrade)).toEqual(['A', 'B+', 'C', 'D', 'F']);
});
