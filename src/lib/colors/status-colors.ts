import type { Numeric } from '../numbers/parse-number';
import { lookUp } from '../values/objects';
import type { Maybe } from '../values/presence';
import type { ColorName } from './palette';

// Also has other keys that show like a status, such as kinds of incidents and tracking states.
const STATUSES_BY_COLOR: [ColorName, string][] = [
  ['blue', 'editing open never_processed skipped skipping requested committed exported suspended due_on'],
  ['blue', 'true false safety-incident add-time-sheet'],
  ['yellow-dark', 'offered submitted enqueued not_processed in_verification infeasible'],
  ['yellow-dark', 'liability-incident yellow'],
  ['green', 'accepted active processing in_progress rented solved approved successful published reported'],
  ['green', 'on_track green'],
  ['indigo', 'rejected failed failing aspirational revisionable'],
  ['grey-light', 'expired abandoned inactive unmatched'],
  ['orange', 'cancelled withdrawn on_hold behind'],
  ['pink', 'returned revised administrative-incident'],
  ['teal', 'sourced automated ready_for_work efficiency-incident'],
  ['purple', 'processed closed complete completed completed_on triaged resolved redeemed invoiced'],
  ['purple', 'production-incident'],
  ['slate-100', 'not_started'],
  ['red', 'missing overdue no_show nearing_deadline red'],
];

const STATUS_COLORS = new Map(
  STATUSES_BY_COLOR.flatMap(([color, statuses]) =>
    statuses.split(' ').map((status) => [status, color] as const),
  ),
);

// Nobody has to do anything about these statuses: everything is fine, or the work is over.
const SETTLED_STATUSES: ReadonlySet<string> = new Set(
  [
    'accepted active approved processing processed in_progress rented solved successful published reported on_track',
    'complete completed completed_on closed resolved triaged redeemed invoiced committed exported automated sourced',
    'not_started upcoming sent delivered released inactive abandoned scrapped withdrawn',
  ].flatMap((statuses) => statuses.split(' ')),
);

const GRADE_COLORS = {
  'A+': 'green',
  A: 'green',
  'B+': 'blue',
  B: 'blue',
  'C+': 'yellow-dark',
  C: 'yellow-dark',
  D: 'orange',
  F: 'red',
} as const;

const DIRECTION_COLORS = { to: 'green', from: 'orange' } as const;

export function colorForStatus(status: Maybe<string | boolean>): ColorName {
  return STATUS_COLORS.get(String(status)) ?? 'grey';
}

/** Whether nobody has to do anything. Any other status means that somebody must act, or that something went wrong. */
export function isSettledStatus(status: Maybe<string>): boolean {
  return SETTLED_STATUSES.has(status ?? '');
}

/** Returns green if the value has the good sign, and red otherwise. For costs and delays, the good sign is negative. */
export function signColor(value: Maybe<Numeric>, goodSign: 'positive' | 'negative' = 'positive'): ColorName {
  if (!value || Number(value) === 0) return 'grey-darker';

  const sign = Number(value) > 0 ? 'positive' : 'negative';
  return sign === goodSign ? 'green' : 'red';
}

export function gradeColor(grade: Maybe<string>): ColorName {
  return lookUp(GRADE_COLORS, grade) ?? 'grey-darker';
}

export function directionColor(direction: Maybe<string>): ColorName {
  return lookUp(DIRECTION_COLORS, direction) ?? 'blue';
}
