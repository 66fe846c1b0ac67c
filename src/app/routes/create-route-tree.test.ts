import { mount } from '@core/router/tree/mount';
import { BRANCH, CUSTOMER, DEVELOPER, MATERIAL_SUPPLIER, TRUCKER } from '@session/navigation/perspectives';
import { expect, test } from 'vitest';
import { createRouteTree } from './create-route-tree';
import { listRoutes } from './list-routes';

const tree = createRouteTree();

test('every route is found again by its own address, and takes no id twice', () => {
  for (const { name, pattern, paramNames } of listRoutes(tree)) {
    const found = tree.recognize(pattern.replaceAll(/[:*]\w+/g, '7'));

    expect(found?.name.replace(/\.index$/, '')).toBe(name);
    expect(Object.keys(found?.params ?? {}), name).toEqual(paramNames);
  }
});

test.each([
  [
    `${CUSTOMER}.job-production-plans`,
    '/browse/branches/:branch_id/customers/:customer_id/job-production-plans',
  ],
  [`${BRANCH}.invoice-batches.show`, '/invoice-batches/:invoice_batch_id'],
  [`${BRANCH}.cost-indexes.show`, '/cost-indexes/:cost_index_id'],
  [`${BRANCH}.public-praises.show`, '/public-praises/:public_praise_id'],
  [`${TRUCKER}.driver-days.show`, '/driver-days/:trucker_shift_set_id'],
  [
    `${MATERIAL_SUPPLIER}.material-transactions.show.image`,
    '/:material_transaction_id/image/:file_attachment_id',
  ],
  [
    `${DEVELOPER}.projects.show.phases.show.revenue-items.show.actual.show`,
    '/:project_phase_revenue_item_id/actual/:project_phase_revenue_item_actual_id',
  ],
] as const)('the address of %s ends in %s', (name, ending) => {
  expect(tree.find(name)?.pattern.slice(-ending.length)).toBe(ending);
});

test.each([
  ['projects.show.edit', [BRANCH, DEVELOPER]],
  ['projects.new', [BRANCH, DEVELOPER]],
  ['projects.action-items', [BRANCH]],
  ['rate-agreements.service-type-unit-of-measure-cohorts', [CUSTOMER]],
])('%s is mounted only where it belongs', (name, parents) => {
  expect([BRANCH, CUSTOMER, TRUCKER, DEVELOPER].filter((parent) => tree.has(`${parent}.${name}`))).toEqual(
    parents,
  );
});

test('ids survive the address, whatever they hold', () => {
  const found = tree.recognize('#/login/a%2Fb%40example.com?next=%2Fnow');

  expect(found).toMatchObject({ params: { contact_method: 'a/b@example.com' }, query: { next: '/now' } });
  expect(found?.address).toBe('/login/a%2Fb%40example.com?next=%2Fnow');
});

test('two features cannot serve one name', () => {
  const page = () => Promise.resolve({});

  expect(() => createRouteTree([mount('about', { twice: page, 'twice.index': page })])).toThrow(
    'Two screens',
  );
});
