import { expect, test } from 'vitest';
import { changedFieldsOf } from './version-change';

test.each([
  ['job_production_plan_material_type_id', 'Material Type'],
  ['start_site_id', 'Start Site'],
  ['job_production_plan_id', 'Plan'],
  ['job_name', 'Job name'],
])('a change of %s is labelled "%s"', (key, label) => {
  expect(changedFieldsOf({ id: 1, changes: { [key]: [1, 2] } }, String)).toMatchObject([{ label }]);
});
