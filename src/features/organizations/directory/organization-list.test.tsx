import { screen, waitFor, within } from '@testing-library/react';
import { startPiece } from '@testing/start-piece';
import { expect, test } from 'vitest';
import { OrganizationList } from './organization-list';

const IN_BRANCH = { filter: { broker: '1' }, empty: { title: 'Nobody here' } };

const rowsOf = async (name: string) =>
  within(await screen.findByRole('list', { name })).getAllByRole('listitem');

test('a business unit narrows the customers, and one without any leaves none', async () => {
  const { demo, show } = await startPiece();
  const unit = demo.db.add('business-units', { 'company-name': 'Bridges', broker: 1 });
  const emptyUnit = demo.db.add('business-units', { 'company-name': 'Tunnels', broker: 1 });
  demo.db.add('business-unit-customers', { 'business-unit': unit, customer: 2 });

  show(
    <>
      <OrganizationList {...IN_BRANCH} modelName="customer" selectedBusinessUnitId={unit.id} />
      <OrganizationList {...IN_BRANCH} modelName="customer" selectedBusinessUnitId={emptyUnit.id} />
    </>,
  );

  await screen.findByText('Nobody here');
  expect((await rowsOf('Customers')).map((row) => row.textContent)).toEqual([
    expect.stringContaining(demo.db.get('customers', 2).text('company-name')),
  ]);
});

test('customers further down can be reached although the business units cannot be loaded', async () => {
  const { demo, show } = await startPiece();
  for (let number = 0; number < 20; number++)
    demo.db.add('customers', { 'company-name': `Zeta ${number}`, broker: 1 });
  demo.faults.add({ path: '/v1/business-unit-customers', status: 422, detail: 'Not for you' });

  show(<OrganizationList {...IN_BRANCH} modelName="customer" isShowingBusinessUnits />);

  await screen.findByText('Zeta 9');
  await screen.findByText(/Not for you/);
});

test('organizations of other kinds are listed by name', async () => {
  const { demo, show } = await startPiece();
  show(<OrganizationList {...IN_BRANCH} modelName="developer" />);

  expect((await rowsOf('Developers')).map((row) => row.textContent)).toContain(
    demo.db.get('developers', 1).text('name'),
  );
});

test("a trucker's colour is saved in place, and a refused one is taken back", async () => {
  const { demo, show, user, store } = await startPiece();
  const stored = demo.db.get('truckers', 1);

  show(<OrganizationList {...IN_BRANCH} modelName="trucker" filterFn={({ id }) => id === '1'} />);
  expect(await rowsOf('Truckers')).toHaveLength(1);

  await user.click(screen.getByRole('button', { name: /^Color of/ }));
  await user.click(screen.getByRole('textbox', { name: 'Custom color' }));
  await user.keyboard('{Control>}a{/Control}');
  await user.paste('#123456');
  await waitFor(() => expect(stored.text('color-hex')).toBe('#123456'));

  demo.faults.add({ method: 'PATCH', path: '/v1/truckers', status: 422, detail: 'Color is taken' });
  await user.click(screen.getByRole('button', { name: 'Custom' }));

  await screen.findByText(/Color is taken/);
  expect(store.peek('trucker-options-service.trucker', '1')?.colorHex).toBe('#123456');
});
