import { AssigneeSelect } from '@features/management/assignees/assignee-select';
import { TeamMemberSelect } from '@features/plan-crew/people/team-member-select';
import { canWork } from '@lib/hauling/who-can-work';
import { TruckerFilterBar } from '@spare/filters/trucker-filter-bar';
import { screen, waitFor } from '@testing-library/react';
import { startPiece } from '@testing/start-piece';
import { observable } from 'mobx';
import { expect, test, vi } from 'vitest';
import { EquipmentPicker } from './crew-pickers';
import { CustomerTruckerForm } from './customer-trucker-form';
import { MaterialSitePicker, MaterialSupplierPicker, MaterialTypePicker } from './material-pickers';
import { CustomerPicker, TruckerPicker } from './organization-pickers';
import { CertifiedWeigherPicker, MemberPicker } from './people-pickers';
import { ProjectPicker } from './project-picker';

test('a picker tries a failed load again when it opens, and reports the id', async () => {
  const { demo, show, user, networkIdle } = await startPiece();
  const onChange = vi.fn<(id: string) => void>();
  const name = demo.db.get('truckers', 1).text('company-name');

  demo.faults.add({ path: '/v1/truckers', status: 422, detail: 'Closed for lunch', times: 2 });
  show(<TruckerPicker label="Trucker" branchId="1" value={null} onChange={onChange} />);
  await waitFor(() => expect(screen.getByRole('combobox').textContent).toBe('Select'));

  await user.click(screen.getByRole('combobox'));
  await screen.findByText(/Closed for lunch/, { selector: 'output' });
  await user.keyboard('{Escape}');
  await networkIdle();

  await user.click(screen.getByRole('combobox'));
  await user.click(await screen.findByRole('option', { name }));
  expect(onChange).toHaveBeenCalledExactlyOnceWith('1');
});

const CUSTOMER = { type: 'customer', id: '1' } as const;
const CHOOSER = { label: 'Foreman', onChange: () => {} };

test.each([
  ['/v1/users', (id?: string) => <MemberPicker {...CHOOSER} organization={CUSTOMER} value={id} />],
  ['/v1/customers/1', (id?: string) => <AssigneeSelect {...CHOOSER} organization={CUSTOMER} value={id} />],
  ['/v1/customers/1', (id?: string) => <TeamMemberSelect {...CHOOSER} customerId="1" value={id} />],
])(
  'whoever is chosen has a name before the list of people is opened, and while %s loads it',
  async (path, chooserOf) => {
    const { demo, show, user, networkIdle } = await startPiece();
    const [chosen, other] = demo.db
      .where('memberships', { organization: demo.db.get('customers', 1) })
      .map((membership) => membership.one('user'));
    const lists = () =>
      demo.requests.filter(({ address }) => /^\/v1\/users\?|team_member_options/.test(address));

    show(chooserOf(chosen?.id));
    await screen.findByText(chosen?.text('name') ?? '');
    await networkIdle();
    expect(lists()).toEqual([]);

    const release = demo.faults.hold({ path });
    await user.click(screen.getByRole('combobox'));
    await waitFor(() => expect(lists()).not.toEqual([]));
    expect(screen.getByText(chosen?.text('name') ?? '')).toBeInTheDocument();
    release();
    await screen.findByRole('option', { name: other?.text('name') });
  },
);

test('typing finds a supplier that was added after the list had loaded', async () => {
  const { demo, show, user } = await startPiece();
  show(<MaterialSupplierPicker label="Supplier" branchId="1" value="1" onChange={() => {}} />);
  await screen.findByText(demo.db.get('material-suppliers', 1).text('name'));
  demo.db.add('material-suppliers', { name: 'Zinc Gravel', broker: 1 });

  await user.click(screen.getByRole('combobox'));
  await user.keyboard('zin');

  await screen.findByRole('option', { name: 'Zinc Gravel' });
  expect(screen.getAllByRole('option')).toHaveLength(1);
});

test('a customer is offered only the truckers that it is not linked to yet', async () => {
  const { demo, store, show, user } = await startPiece();
  const row = demo.db.add('customers', { 'company-name': 'Aardvark Paving', broker: 1 });
  const [linked, other] = demo.db.get('brokers', 1).many('truckers');
  demo.db.add('customer-truckers', { customer: row, trucker: linked });
  const customer = await store.find('customer', row.id, { include: 'broker,customer-truckers.trucker' });

  show(<CustomerTruckerForm customer={customer} onDone={() => {}} />);
  await user.click(screen.getByRole('combobox'));
  const option = await screen.findByRole('option', { name: other?.text('company-name') });
  expect(screen.queryByRole('option', { name: linked?.text('company-name') })).toBeNull();

  await user.click(option);
  await user.click(screen.getByRole('button', { name: 'Add Trucker' }));
  await waitFor(() => expect(row.many('customer-truckers.trucker')).toEqual([linked, other]));
});

test('choosing a trucker opens a day of shifts up to a month, and clearing it leads back', async () => {
  const { demo, show, user } = await startPiece();
  const filters = observable({
    shiftDateMin: '2024-05-31',
    shiftDateMax: '2024-05-31',
    selectedTruckerId: null,
  });
  show(<TruckerFilterBar screen={filters} branchId="1" />);

  await user.click(screen.getByRole('combobox', { name: 'Trucker' }));
  await user.click(
    await screen.findByRole('option', { name: demo.db.get('truckers', 1).text('company-name') }),
  );
  expect(filters).toEqual({ shiftDateMin: '2024-05-01', shiftDateMax: '2024-05-31', selectedTruckerId: '1' });

  await user.click(screen.getByRole('button', { name: 'Clear Trucker' }));
  expect(filters).toMatchObject({ shiftDateMin: '2024-05-31', selectedTruckerId: null });
});

const OF_SUPPLIER = { label: 'Choice', supplierId: '1', value: null, onChange: () => {} };

test.each([
  ['material-sites', () => <MaterialSitePicker {...OF_SUPPLIER} />],
  ['material-types', () => <MaterialTypePicker {...OF_SUPPLIER} />],
])(
  'the %s of a supplier include the one that was added since another form offered them',
  async (type, picker) => {
    const { demo, show, user } = await startPiece();
    const open = async () => {
      const view = show(picker());
      await user.click(screen.getByRole('combobox'));
      await screen.findAllByRole('option');
      return view;
    };
    (await open()).unmount();

    demo.db.add(type, { name: 'Zinc Slag', 'material-supplier': 1 });
    await open();

    await screen.findByRole('option', { name: /Zinc Slag/ });
  },
);

const OF_BRANCH = { label: 'Choice', branchId: '1', value: null, onChange: () => {} };

test.each([
  [
    'material-sites',
    { 'operating-status': 'inactive' },
    (isForPast: boolean) => <MaterialSitePicker {...OF_BRANCH} offersFormer={isForPast} />,
  ],
  [
    'material-types',
    { 'is-archived': true },
    (isForPast: boolean) => <MaterialTypePicker {...OF_BRANCH} offersFormer={isForPast} />,
  ],
])('%s that are no longer in use are offered for past work only', async (type, outOfUse, pickerFor) => {
  const { demo, show, user } = await startPiece();
  demo.db.add(type, { name: 'Zinc Slag', 'material-supplier': 1, ...outOfUse });

  for (const isForPast of [false, true]) {
    const picker = show(pickerFor(isForPast));
    await user.click(screen.getByRole('combobox'));
    await screen.findAllByRole('option');
    await user.keyboard('Zinc');
    await waitFor(() => expect(screen.queryAllByRole('option')).toHaveLength(isForPast ? 1 : 0));
    picker.unmount();
  }
});

test('a trucker that a colleague has just added is found by typing, and by "Add Trucker"', async () => {
  const { demo, store, show, user } = await startPiece();
  const picker = show(
    <TruckerPicker label="Trucker" branchId="1" value="1" onChange={() => {}} searchesServer />,
  );
  await screen.findByText(demo.db.get('truckers', 1).text('company-name'));
  demo.db.add('truckers', { 'company-name': 'Zinc Hauling', broker: 1, 'is-active': true });

  await user.click(screen.getByRole('combobox'));
  await user.keyboard('Zin');
  await screen.findByRole('option', { name: 'Zinc Hauling' });
  picker.unmount();

  demo.db.add('truckers', { 'company-name': 'Aardvark Hauling', broker: 1, 'is-active': true });
  const customer = await store.find('customer', '1', { include: 'broker,customer-truckers.trucker' });
  show(<CustomerTruckerForm customer={customer} onDone={() => {}} />);
  await user.click(screen.getByRole('combobox'));
  expect(await screen.findByRole('option', { name: 'Aardvark Hauling' })).toBeVisible();
});

test('a trucker who has left is offered for a report, and not for new work', async () => {
  const { demo, show, user } = await startPiece();
  demo.db.add('truckers', { 'company-name': 'Zinc Hauling', broker: 1, 'is-active': false });

  const props = { label: 'Trucker', branchId: '1', value: null, onChange() {} };
  const report = show(<TruckerPicker {...props} />);
  await user.click(screen.getByRole('combobox'));
  await screen.findByRole('option', { name: /^Zinc Hauling.*No longer active/ });
  report.unmount();

  show(<TruckerPicker {...props} only={canWork} />);
  await user.click(screen.getByRole('combobox'));
  expect(await screen.findAllByRole('option')).not.toHaveLength(0);
  expect(screen.queryByRole('option', { name: /^Zinc Hauling/ })).toBeNull();
});

const ON_COPY = { label: 'Choice', onChange() {} };

test.each([
  [
    'developer-certified-weighers',
    { 'is-active': false },
    (id?: string) => <CertifiedWeigherPicker {...ON_COPY} developerId="1" value={id} />,
  ],
  [
    'projects',
    { 'is-inactive-explicit': true },
    (id?: string) => <ProjectPicker {...ON_COPY} branchId="1" isActiveOnly value={id} />,
  ],
])(
  'what a copied plan still names of the %s, but is out of use since, is marked',
  async (type, closed, pickerOf) => {
    const { demo, show } = await startPiece();
    const [row] = demo.db.all(type);
    row?.set(closed);

    show(pickerOf(row?.id));
    await screen.findByText(/\(no longer active\)$/);
  },
);

const IN_NEW_BRANCH = { label: 'Choice', value: null, onChange() {} };

test.each([
  ['truckers', (branchId: string) => <TruckerPicker {...IN_NEW_BRANCH} branchId={branchId} />],
  [
    'material suppliers',
    (branchId: string) => <MaterialSupplierPicker {...IN_NEW_BRANCH} branchId={branchId} />,
  ],
  ['equipment', (branchId: string) => <EquipmentPicker {...IN_NEW_BRANCH} branchId={branchId} />],
])('in a new branch, a list without %s says where they are added', async (name, pickerOf) => {
  const { demo, show, user } = await startPiece();

  show(pickerOf(demo.db.add('brokers', { 'company-name': 'Front Range' }).id));
  await user.click(screen.getByRole('combobox'));

  await screen.findByText(new RegExp(`^No ${name} yet`));
});

test('a list of no branch in particular does not claim that there are none', async () => {
  const { show, user } = await startPiece();

  show(<MaterialSitePicker label="Site" value={null} onChange={() => {}} />);
  await user.click(screen.getByRole('combobox'));
  await user.keyboard('Nowhere');

  await screen.findByText('No matches');
  expect(screen.queryByText(/No material sites yet/)).toBeNull();
});

test('a filter by a customer that was deleted since does not read "All"', async () => {
  const { show } = await startPiece();

  show(
    <CustomerPicker
      label="Customer"
      blankLabel="All"
      isClearable
      branchId="1"
      value="99999"
      onChange={() => {}}
    />,
  );
  await waitFor(() => expect(screen.getByRole('combobox')).toHaveTextContent('Not available'));
});
