import { Store } from '@data/store/store';
import { screen, waitFor, within } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

const main = () => within(screen.getByRole('main'));
const dialog = async () => within(await screen.findByRole('dialog'));

test('a classification is created and edited on screens of its own, and what was not saved is dropped', async () => {
  const { app, user, demo, visit } = await startApp({ at: '/browse/admin/labor-classifications/new' });

  await user.type(await screen.findByRole('textbox', { name: /^Name/ }), 'Grade Checker');
  await user.type(screen.getByRole('textbox', { name: /^Abbreviation/ }), 'GC');
  await user.click(screen.getByRole('checkbox', { name: 'Manager?' }));
  await user.click(main().getByRole('button', { name: 'Create' }));
  await screen.findByRole('heading', { name: 'Grade Checker' });
  expect(demo.db.where('labor-classifications', { name: 'Grade Checker', 'is-manager': true })).toHaveLength(
    1,
  );

  await user.click(main().getByRole('link', { name: 'Edit' }));
  await user.type(await screen.findByRole('textbox', { name: /^Name/ }), ' II');
  await visit('/browse/admin/labor-classifications/new');
  await user.type(await screen.findByRole('textbox', { name: /^Name/ }), 'Abandoned');
  await visit('/browse/admin/labor-classifications');

  await main().findByRole('link', { name: 'Grade Checker' });
  expect(
    app
      .use(Store)
      .peekAll('labor-classification')
      .filter((held) => held.isNew),
  ).toEqual([]);

  await visit('/browse/admin/labor-classifications/999');
  await screen.findByText('A labor classification with id 999 was not found.');
  await screen.findByRole('heading', { name: 'Labor Classifications' });
});

test('a refused save keeps what was typed, but out of the list, and a refused delete keeps the row', async () => {
  const path = '/v1/job-production-plan-cancellation-reason-types';
  const { user, demo } = await startApp({
    at: '/browse/admin/job-production-plan-cancellation-reason-types',
    prepare: ({ db }) =>
      db.add('job-production-plan-cancellation-reason-types', { name: 'Zeta', slug: 'zeta' }),
  });

  await user.click(await screen.findByRole('button', { name: 'New Reason Type' }));
  const form = await dialog();
  await user.type(form.getByRole('textbox', { name: /^Name/ }), 'alpha');
  await user.type(form.getByRole('textbox', { name: /^Slug/ }), 'alpha');
  demo.faults.add({ method: 'POST', path, status: 422, detail: 'Not today', times: 1 });
  await user.click(form.getByRole('button', { name: 'Create' }));
  await form.findByText('Not today');
  await screen.findByText('There was a problem saving the cancellation reason type.');
  expect(screen.queryByLabelText('More actions for alpha')).toBeNull();

  await user.click(form.getByRole('button', { name: 'Create' }));
  await screen.findByRole('button', { name: 'More actions for alpha' });
  const lastRows = main().getAllByRole('row').slice(-2);
  expect(lastRows.map((row) => row.firstChild?.textContent)).toEqual(['Zeta', 'alpha']);

  demo.faults.add({ method: 'DELETE', path, status: 422, detail: 'Plans use it', times: 1 });
  await user.click(screen.getByRole('button', { name: 'More actions for Zeta' }));
  await user.click(await screen.findByRole('menuitem', { name: 'Delete' }));
  const question = await dialog();
  await user.click(question.getByRole('button', { name: 'Delete' }));
  await question.findByText('Plans use it');
  expect(screen.getByText('zeta')).toBeTruthy();

  await user.click(question.getByRole('button', { name: 'Delete' }));
  await waitFor(() => expect(screen.queryByText('zeta')).toBeNull());
  expect(demo.db.where('job-production-plan-cancellation-reason-types', { slug: 'zeta' })).toEqual([]);
});

test("a branch's lists hold its own records, and new ones belong to it", async () => {
  const { user, demo, visit } = await startApp({ at: '/browse/branches/1/laborer-crafts/1' });

  await user.click(await screen.findByRole('button', { name: 'New Craft Class' }));
  await user.click((await dialog()).getByRole('button', { name: 'Create' }));
  await (await dialog()).findAllByText('required');
  await user.keyboard('Master{Enter}');
  await screen.findByRole('button', { name: 'More actions for Master' });
  expect(demo.db.where('craft-classes', { name: 'Master', craft: 1 })).toHaveLength(1);

  await visit('/browse/branches/1/credential-classifications');
  await user.click(await screen.findByRole('button', { name: 'New Credential Classification' }));
  await user.type((await dialog()).getByRole('textbox', { name: /^Name/ }), 'Tanker{Enter}');
  await screen.findByRole('button', { name: 'More actions for Tanker' });
  expect(
    demo.db.where('user-credential-classifications', { name: 'Tanker', organization: 'Broker|1' }),
  ).toHaveLength(1);

  await visit('/browse/branches/2/credential-classifications');
  await screen.findByText('No credential classifications yet');

  // The list shows what was loaded before, while it reloads.
  const release = demo.faults.hold({ path: '/v1/user-credential-classifications' });
  await visit('/browse/branches/1/credential-classifications');
  await screen.findByRole('button', { name: 'More actions for Tanker' });
  release();
});

test('everybody reads and filters the shared lists, but is offered no change', async () => {
  const { demo } = await startApp({
    as: 'driver',
    at: '/about/shift-feedback-reasons?generation-method=manual&with-corrective-action=true',
  });
  const wanted = demo.db
    .all('shift-feedback-reasons')
    .filter((reason) => !reason.flag('has-bot') && reason.text('corrective-action'));

  const links = within(await screen.findByRole('table')).getAllByRole('link');
  expect(new Set(links.map((link) => link.textContent))).toEqual(
    new Set(wanted.map((each) => each.text('name'))),
  );
  expect(main().queryByRole('button', { name: /^New|More actions/ })).toBeNull();
});
