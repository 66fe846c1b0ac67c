import { CHICAGO } from '@testing/zones';
import { expect, test } from 'vitest';
import { assignmentTarget } from './assignment-targets';
import { scheduleChangeLineOf } from './schedule-change-line';

const requirement = (id: string, resourceId: string | null, values = {}) => ({
  id,
  resourceId,
  crewType: 'labor' as const,
  classificationId: '1',
  isAssigned: !!resourceId,
  ...values,
});
const [held, open, other] = [
  requirement('held', 'ann'),
  requirement('open', null),
  requirement('other', 'bob'),
];
const choice = {
  crewType: 'labor' as const,
  classificationId: '1',
  resourceId: 'ann',
  replacedIds: [],
  keepsAssigned: false,
  keepsEmpty: false,
};

test.each([
  ['one that she has, before an open one', [open, held], {}, 'held'],
  ['none, where she is to be left alone', [open, held], { keepsAssigned: true }, null],
  ['an open one, but never a colleague’s', [other, open], {}, 'open'],
  ['a new one beside a colleague', [other], {}, 'new'],
  [
    'the place of somebody who is replaced, before an open one',
    [open, other],
    { replacedIds: ['bob'] },
    'other',
  ],
  [
    'no machine’s of the same classification id',
    [requirement('machine', null, { crewType: 'equipment' })],
    {},
    'new',
  ],
])('Ann gets %s', (_, requirements, values, expected) => {
  const target = assignmentTarget(requirements, { ...choice, ...values });

  expect(target && (target.requirement?.id ?? 'new')).toBe(expected);
});

test('only an open requirement can keep its own times', () => {
  const takes = (requirements: (typeof held)[]) =>
    assignmentTarget(requirements, { ...choice, keepsEmpty: true })?.takesSharedValues;

  expect([takes([open]), takes([held]), takes([])]).toEqual([false, true, true]);
});

const at = (day: number, hour: number) => `2030-05-${day}T${hour}:00:00Z`;
const change = (attribute: string, before: string, after: string) => ({ attribute, before, after });

test.each([
  [
    'both starts two days on',
    'both',
    172_800,
    [
      change('material_site_start_at', at(14, 12), at(16, 12)),
      change('job_site_start_at', at(14, 13), at(16, 13)),
    ],
    { earlier: at(14, 12), later: at(16, 12), isBackward: false, isSameDay: false, days: 2 },
  ],
  [
    'the job site alone, an hour earlier',
    'job_site',
    -3600,
    [change('job_site_start_at', at(14, 13), at(14, 12))],
    { earlier: at(14, 12), later: at(14, 13), isBackward: true, isSameDay: true, days: 1 / 24 },
  ],
  [
    'an entry that changed nothing is passed over',
    'both',
    3600,
    [
      change('material_site_start_at', at(14, 12), at(14, 12)),
      change('job_site_start_at', at(14, 13), at(14, 14)),
    ],
    { earlier: at(14, 13), later: at(14, 14), isBackward: false, isSameDay: true, days: 1 / 24 },
  ],
] as const)('%s', (_, timeKind, offsetSeconds, entries, expected) => {
  const line = scheduleChangeLineOf(
    { timeKind, offsetSeconds, workResults: { schedule_changes: entries } },
    CHICAGO,
  );

  expect(line).toEqual({ ...expected, earlier: new Date(expected.earlier), later: new Date(expected.later) });
});
