import { expect, test } from 'vitest';
import { labelOf, matchesSearch, type SettingOption, valuesToWrite } from './setting-option';

const WAGE: SettingOption = { attribute: 'isPrevailingWage', attributeType: 'boolean', model: 'developer' };

test('a label is made from the attribute unless it is given, and only the label is searched', () => {
  const labelled = { ...WAGE, label: 'Union rates apply', group: 'Payroll' };

  expect([WAGE, labelled].map(labelOf)).toEqual(['Is prevailing wage?', 'Union rates apply']);
  expect(matchesSearch(WAGE, 'WAGE')).toBe(true);
  expect(['wage', 'payroll'].some((text) => matchesSearch(labelled, text))).toBe(false);
});

test('an inherited setting is written to the field of its own value', () => {
  const own = { ...WAGE, explicitAttribute: 'own' };
  expect(valuesToWrite(own, { isPrevailingWage: false })).toEqual({ own: false });
});
