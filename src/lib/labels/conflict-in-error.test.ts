import { expect, test } from 'vitest';
import { conflictInError, withoutConflictData } from './conflict-in-error';

const BOOKED = 'labor-requirement - Resource must not overlap another active assignment';
const AWAY = 'equipment-requirement - Resource must not be unavailable';
const SHEET = 'base - must not overlap an existing time sheet for this subject';

test.each([
  [`${BOOKED} {"crew_requirement_ids":[7,9]}.`, { type: 'labor-requirement', ids: ['7', '9'] }, `${BOOKED}.`],
  [`${AWAY} | {"a":4,"b":[5]}`, { type: 'equipment-requirement', ids: ['4', '5'] }, AWAY],
  [`${SHEET} | {"overlapping_ids":31}`, { type: 'time-sheet', ids: ['31'] }, SHEET],
])('%s names its records, and reads without the JSON', (detail, conflict, text) => {
  expect(conflictInError({ detail })).toEqual(conflict);
  expect(withoutConflictData(detail)).toBe(text);
});

test.each([`${BOOKED} {"crew_requirement_ids":[7]}`, `${AWAY} | {broken <b>`, 'name - is taken | {"id":1}'])(
  '%s names nothing and stays as it is',
  (detail) => {
    expect(conflictInError({ detail })).toBeUndefined();
    expect(withoutConflictData(detail)).toBe(detail);
  },
);
