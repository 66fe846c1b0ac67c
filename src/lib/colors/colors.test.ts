import { materialTypeColor } from '@spare/colors/material-type-color';
import { plannerColor, plannerPlanColor } from '@spare/colors/planner-colors';
import { priorityColor } from '@spare/colors/status-colors';
import { expect, test } from 'vitest';
import { range } from '../lists/range';
import { colorFromString } from './color-from-string';
import { colorForStatus, isSettledStatus, signColor } from './status-colors';

test('colours statuses, priorities, signs and materials, with a fall-back for the unknown', () => {
  expect(['not_started', 'overdue', false, 'constructor', null].map(colorForStatus)).toEqual([
    'slate-100',
    'red',
    'blue',
    'grey',
    'grey',
  ]);
  // The colour does not decide: a denied ticket and an inactive rate are both grey, but only the rate is settled.
  expect(['approved', 'inactive', 'denied', 'submitted', null].map(isSettledStatus)).toEqual([
    true,
    true,
    false,
    false,
    false,
  ]);
  expect([1, '5', 6].map(priorityColor)).toEqual(['red', 'blue', 'grey-light']);
  expect([signColor(-3), signColor(-3, 'negative'), signColor('0'), signColor(null)]).toEqual([
    'red',
    'green',
    'grey-darker',
    'grey-darker',
  ]);
  expect(['Asphalt Base', 'Asphalt Cement', 'Asphaltic'].map(materialTypeColor)).toEqual([
    '#2A2C2C',
    '#4f5353',
    '#DAAA5B',
  ]);
});

test('derives a colour from a text', () => {
  expect(colorFromString('abc')).toBe('hsl(234, 65%, 50%)');
  expect(colorFromString('abc', { hex: true })).toBe('#2d3dd2');
  expect(colorFromString('Asphalt')).toBe('hsl(-273, 65%, 50%)');
  expect(colorFromString('Asphalt', { hex: true })).toBe('#88d22d');
  expect(colorFromString('', { lightness: 90 })).toBe('hsl(10, 100%, 20%)');
});

test('colours planners by tens, and pales the earlier days of a job', () => {
  const planners = range(1, 71).map((number) => ({ name: `P${number}` }));
  expect(['P10', 'P11', 'P71', 'nobody'].map((planner) => plannerColor({ planner }, planners))).toEqual([
    'black',
    'green',
    undefined,
    undefined,
  ]);

  const plans = ['2024-05-01', '2024-05-03', '2024-05-02'].map((startOn) => ({
    planner: 'Ann',
    jobNumber: '7',
    startOn,
  }));
  expect(
    plans.map((plan) => plannerPlanColor(plan, [{ name: 'Ann', plans }], [{ name: 'Ann', hue: 120 }])),
  ).toEqual(['hsl(120, 100%, 80%)', 'hsl(120, 100%, 50%)', 'hsl(120, 100%, 65%)']);
});
