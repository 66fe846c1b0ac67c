import { expect, test } from 'vitest';
import { labelOf, matchesSearch, type SettingOption, valuesToWrite } from './setting-option';

const WAGE: SettingOption = { attribute: 'isPrevailingWage', attributeType: 'boolean', model: 'developer' };

test('a label is made from the attribute unless it is given, and only the label is searched', () => {
  const labelled = { ...WAGE, label: 'Union rates apply', group: 'Payroll' };

  expect([WAGE, labelled].map(labelOf)).toEqual(['Is prevailing wage?', 'Union rates apply']);
  expect(matchesSearch(WAGE, 'WAGE')).toBe(true);
  expect(['wage', 'payroll'].some((text) => matchesSearch(labelled, text))).toBe(false);
});

test.each([
  [{ explicitAttribute: 'own' }, false, { own: false }],
  [{ setTransform: () => 7 }, 3, { isPrevailingWage: 7 }],
  [{ setTransform: () => 0 }, 3, { isPrevailingWage: 3 }],
])('with %o the value %o is written as %o', (option, value, written) => {
  expect(valuesToWrite({ ...WAGE, ...option }, { isPrevailingWage: value })).toEqual(written);
});
