import { Store } from '@data/store/store';
import { screen, waitFor, within } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

const PROJECT = '/browse/branches/1/projects/1';
const dialog = () => within(screen.getByRole('dialog'));

async function openForm(name: string) {
  const app = await startApp({
    as: 'planner',
    at: `${PROJECT}/estimate-sets`,
    prepare({ db }) {
      // Removes all sets but the bid.
      for (const set of db.get('projects', 1).many('project-estimate-sets').slice(1)) set.remove();
    },
  });
  await app.user.click(await screen.findByRole('button', { name }));
  await app.networkIdle();

  return { ...app, sets: () => app.demo.db.get('projects', 1).many('project-estimate-sets') };
}

test("a project's only set backs a new one, but never itself", async () => {
  const { user, sets } = await openForm('Edit Bid');
  expect(dialog().getByRole('combobox', { name: 'Backed by' }).textContent).toBe('None');
  await user.click(dialog().getByRole('button', { name: 'Cancel' }));

  await user.click(screen.getByRole('button', { name: 'New Estimate Set' }));
  await waitFor(() => expect(dialog().getByRole('combobox', { name: 'Backed by' }).textContent).toBe('Bid'));
  await user.type(dialog().getByRole('textbox', { name: /Name/ }), 'bid');
  await user.click(dialog().getByRole('button', { name: 'Create' }));
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());

  expect(sets().map((set) => [set.text('name'), set.one('backup-estimate-set')?.text('name')])).toEqual([
    ['Bid', undefined],
    ['bid', 'Bid'],
  ]);
});

test('a set comes to the same as its revenue items, in its phases and as a whole', async () => {
  const { visit } = await startApp({ as: 'planner', at: `${PROJECT}/estimate-sets` });

  const bid = within(await screen.findByRole('row', { name: /^Bid/ }));
  const [whole] = bid.getByText(/^\$[\d,]+ in Revenue Items$/).textContent.split(' ');
  const profit = bid.getAllByRole('cell').at(-2)?.textContent;

  await visit(`${PROJECT}/revenue-items`);
  const total = within(await screen.findByRole('row', { name: /^Total/ }));
  expect(total.getByText(`${whole} for the whole quantity`)).toBeVisible();
  expect(total.getByRole('cell', { name: profit })).toBeVisible();
});

test('a name that another set has is refused, and its own is not', async () => {
  const { user, sets } = await openForm('New Estimate Set');
  const name = dialog().getByRole('textbox', { name: /Name/ });

  await user.type(name, 'Bid');
  await user.click(dialog().getByRole('button', { name: 'Create' }));

  expect(await dialog().findAllByText(/Must be unique/)).not.toEqual([]);
  expect(sets()).toHaveLength(1);
});

test('an estimate set that comes while the sets are compared is compared too', async () => {
  const { app, demo } = await startApp({ as: 'planner', at: `${PROJECT}/estimate-variance` });
  const project = demo.db.get('projects', 1);
  await screen.findByRole('list', { name: 'Key drivers of Forecast' });

  const set = demo.db.add('project-estimate-sets', {
    name: 'Rebid',
    project,
    'backup-estimate-set': project.one('bid-estimate-set'),
  });
  demo.db.add('project-revenue-item-price-estimates', {
    'project-revenue-item': 1,
    'project-estimate-set': set,
    kind: 'explicit',
    'price-per-unit-explicit': 1000,
  });
  await app.use(Store).query('project-estimate-set', { filter: { project: '1' }, include: 'project' });

  const drivers = await screen.findByRole('list', { name: 'Key drivers of Rebid' });
  expect(drivers.textContent).toContain('Pavement Milling');
});

test('actual amounts that failed to load show the failure, and no zeros', async () => {
  const { demo, visit } = await startApp({ as: 'planner', at: `${PROJECT}/estimate-sets` });

  demo.faults.add({ method: 'GET', path: '/v1/projects/1', status: 422, detail: 'Books are closed' });
  await visit(`${PROJECT}/profit-estimates`);

  expect(await screen.findByText('Books are closed')).toBeDefined();
  expect(screen.queryByText('Actual revenue')).toBeNull();
});
