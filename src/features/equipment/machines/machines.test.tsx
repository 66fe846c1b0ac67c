import { addPlan } from '@demo/domains/plans/add-plan';
import { range } from '@lib/lists/range';
import { screen, waitFor, within } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { startApp } from '@testing/start-app';
import { startPiece } from '@testing/start-piece';
import { expect, test } from 'vitest';
import { WhereaboutsCard } from './whereabouts-card';

const BRANCH = '/browse/branches/1';
const button = (name: string) => screen.findByRole('button', { name });

test('three machines come from one row, also after a refusal, and one changes hands three times', async () => {
  const { user, demo, router } = await startApp({ as: 'planner', at: `${BRANCH}/equipments/new` });
  const added = () => demo.db.where('equipments', { nickname: 'Broom' });

  await user.type(await screen.findByRole('textbox', { name: 'Nickname' }), 'Broom');
  await user.type(screen.getByRole('textbox', { name: 'External ID' }), 'E-1, E-2, E-2, E-3,');
  await pickOption(user, 'Classification', 'Roller');
  demo.faults.add({ method: 'POST', path: '/v1/equipments', status: 422, detail: 'Not today', times: 1 });
  await user.click(await button('Create'));
  await screen.findByText('Not today');
  expect(added()).toEqual([]);

  await user.click(await button('Create'));
  await screen.findByRole('heading', { name: 'Broom' });
  expect(added().map((row) => row.text('external-equipment-id'))).toEqual(['E-1', 'E-2', 'E-3']);
  await within(screen.getByRole('navigation', { name: 'Equipment' })).findByText('E-3');

  for (const id of ['1', '2']) {
    const customer = demo.db.get('customers', id).text('company-name');
    await user.click(await button('Hand to Customer'));
    await pickOption(user, 'Customer', customer);
    await user.click(await button('Change Ownership'));
    await screen.findByText(`Ownership was changed to ${customer}.`);
    await waitFor(() => expect(router.current?.path).toContain(`/customers/${id}/equipments/`));
  }

  await user.click(await button('Hoist to Branch'));
  await screen.findByText('Hoisted to the branch.');
  expect(added()[0]?.one('organization')?.reference).toBe('Broker|1');
  await waitFor(() => expect(router.current?.path).toMatch(/branches\/1\/equipments\/\d+$/));
});

test('whoever hands a machine to another customer reads which coming crews still expect it', async () => {
  const { user, demo } = await startApp({ as: 'planner', at: `${BRANCH}/customers/1/equipments/1` });

  await user.click(await button('Hand to Customer'));
  await pickOption(user, 'Customer', demo.db.get('customers', 2).text('company-name'));
  await user.click(await button('Change Ownership'));

  await screen.findByText(/^Paver 1 is still on the crews of \d+ plans to come/);
});

test('whoever deletes a machine reads first which coming crews would lose it, and lands on the list', async () => {
  const { user, demo, router } = await startApp({
    as: 'planner',
    at: `${BRANCH}/equipments/901/edit`,
    prepare({ db }) {
      const broom = db.add('equipments', {
        id: 901,
        nickname: 'Broom',
        organization: 'Broker|1',
        'equipment-classification': 3,
      });
      const plan = { 'start-on': '2031-05-14', 'start-time': '07:00', 'job-name': 'Elm Court' };
      db.add('equipment-requirements', {
        'job-production-plan': addPlan(db.get('job-sites', 1), plan),
        resource: broom,
      });
    },
  });

  await user.click(await button('Delete'));
  const question = within(await screen.findByRole('alertdialog', { name: /^Delete Broom/ }));
  question.getByText(/^Broom is still on the crews of 1 plan to come, next of Elm Court on Wed, May 14/);
  await user.click(question.getByRole('button', { name: 'Delete' }));

  await waitFor(() => expect(router.current?.path).toBe(`${BRANCH}/equipments`));
  expect(demo.db.where('equipments', { nickname: 'Broom' })).toEqual([]);
});

test('a machine leaves the list beside its page when it is made inactive, and comes back with it', async () => {
  const { user } = await startApp({ as: 'planner', at: `${BRANCH}/customers/1/equipments/1/edit` });
  const inPane = (id: string) =>
    within(screen.getByRole('navigation', { name: 'Equipment' })).queryByText(id);
  await waitFor(() => expect(inPane('PV-101')).toBeVisible());

  await user.click(screen.getByRole('checkbox', { name: 'Active' }));
  await user.click(await button('Update'));
  await waitFor(() => expect(inPane('PV-101')).toBeNull());
  expect(inPane('PV-102')).toBeVisible();

  await user.click(await screen.findByRole('link', { name: 'Edit' }));
  await user.click(await screen.findByRole('checkbox', { name: 'Active' }));
  await user.click(await button('Update'));
  await waitFor(() => expect(inPane('PV-101')).toBeVisible());
});

test('a long list begins with its first page, also beside one of its machines', async () => {
  const { user } = await startApp({
    as: 'planner',
    at: `${BRANCH}/equipments`,
    prepare({ db, faults }) {
      for (const number of range(1, 120))
        db.add('equipments', {
          nickname: `Broom ${number}`,
          organization: 'Broker|1',
          'equipment-classification': 3,
        });
      faults.hold({ path: 'page[offset]=99' });
    },
  });

  await user.click(await screen.findByRole('link', { name: 'Broom 1' }));
  const pane = await screen.findByRole('navigation', { name: 'Equipment' });
  await within(pane).findByText('Broom 10');
});

test('where a trip left a machine shows although its position cannot be loaded', async () => {
  const { demo, show, store } = await startPiece({ as: 'planner' });
  const stop = demo.db
    .all('equipment-movement-stops')
    .find((row) => row.many('stop-requirements').length > 0);
  const machine = stop?.one('stop-requirements.requirement.equipment');
  demo.db.add('equipment-movement-stop-completions', {
    stop,
    'completed-at': demo.db.calendar.at(90, '08:00'),
  });
  demo.faults.add({ path: '/v1/equipment-location-estimates', status: 500, detail: 'No signal' });

  show(<WhereaboutsCard equipment={await store.find('equipment', machine?.id ?? '')} />);
  await screen.findByText(/No signal/);
  await screen.findByText(stop?.one('location')?.text('name') ?? 'none');
});
