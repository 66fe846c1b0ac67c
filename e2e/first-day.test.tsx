// What the people of a new branch read where a choice is still empty.
import { addMember } from '@demo/domains/people/members';
import { addPlan } from '@demo/domains/plans/add-plan';
import { screen, waitFor, within } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

async function startInNewBranch() {
  const app = await startApp({ as: 'planner', at: '/browse' });
  const { db } = app.demo;
  const broker = db.add('brokers', { 'company-name': 'Front Range Materials' });
  addMember(broker, db.get('users', 2), { kind: 'manager' });
  const customer = db.add('customers', { 'company-name': 'Clear Creek Paving', broker });

  return {
    ...app,
    db,
    broker,
    customer,
    ofCustomer: `/browse/branches/${broker.id}/customers/${customer.id}`,
  };
}

test('the forms of a new branch say where a missing choice is added', async () => {
  const { user, db, broker, ofCustomer, visit } = await startInNewBranch();
  const trucker = db.add('truckers', { 'company-name': 'Bighorn Hauling', broker });

  for (const [page, field, text] of [
    ['equipment-rentals/new', /^Equipment/, /added under Equipment\.$/],
    ['equipment-rentals/new', /^Supplier/, /added under Equipment Suppliers\.$/],
    [
      `truckers/${trucker.id}/certifications/new`,
      /^Certification type/,
      /adds them under Certification Types\.$/,
    ],
    ['certification-requirements/new', /^Certification type/, /keeps them under Certification Types\.$/],
  ] as const) {
    await visit(`/browse/branches/${broker.id}/${page}`);
    await user.click(await screen.findByRole('combobox', { name: field }));
    expect(await screen.findByText(text)).toBeVisible();
    await user.keyboard('{Escape}');
  }

  await visit(`/browse/branches/${broker.id}/material-sites`);
  const main = within(await screen.findByRole('main'));
  await user.click(await main.findByRole('link', { name: 'Material Suppliers' }));
  await screen.findByText('No active material suppliers');

  const supplier = db.add('material-suppliers', { name: 'Golden Quarry', broker });
  db.add('material-sites', { name: 'Golden Pit', 'material-supplier': supplier });
  await visit(`${ofCustomer}/job-production-plans/new`);
  await user.click(await screen.findByRole('button', { name: 'Add Material' }));
  await pickOption(user, /^Material site/, /^Golden Pit/);
  await user.click(screen.getByRole('combobox', { name: /^Material$/ }));
  await screen.findByText(/^This site has no materials yet/);
});

test('a customer without a crew reads where its people and machines are added', async () => {
  const { user, db, customer, ofCustomer, visit } = await startInNewBranch();
  const site = db.add('job-sites', { name: 'Elm Street', customer });
  const plan = addPlan(site, { 'is-managing-crew-requirements': true });

  await visit(`${ofCustomer}/board`);
  await screen.findByText('No laborers yet. They are added under Laborers.');

  await visit(`${ofCustomer}/crew-calendar`);
  await screen.findByText('Add your crew under Laborers, and your machines under Equipment.');

  await visit(`${ofCustomer}/job-production-plans/${plan.id}/edit?s=crew_and_equipment`);
  await user.click(await screen.findByRole('button', { name: 'Add Labor' }));
  const dialog = within(await screen.findByRole('dialog'));
  await dialog.findByText('No laborers yet. They are added under Laborers.');
});

test('a new project says what must come before its cost codes and its references', async () => {
  const { user, db, broker, customer, visit } = await startInNewBranch();
  const developer = db.add('developers', { name: 'Jefferson County', broker });
  const project = db.add('projects', { name: 'Elm Street', broker, developer });
  const readsIn = async (button: string, field: string, text: RegExp) => {
    await visit(`/browse/branches/${broker.id}/projects/${project.id}`);
    await user.click(await screen.findByRole('button', { name: button }));
    await user.click(await screen.findByRole('combobox', { name: field }));
    await screen.findByText(text);
    await user.keyboard('{Escape}{Escape}');
    await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  };

  await readsIn('New Reference', 'Type', /added on its page “Reference Types”/);
  await readsIn('New Cost Code', 'Cost code', /^Add a customer to the project first/);
  db.add('project-customers', { project, customer });
  await readsIn('New Cost Code', 'Cost code', /added on the customer’s page “Cost Codes”/);
});

test('a new branch reads where the formatter for the files of its first invoice batch is written', async () => {
  const { user, db, broker, visit } = await startInNewBranch();
  const batch = db.add('organization-invoices-batches', { organization: broker });

  await visit(`/browse/branches/${broker.id}/invoice-batches/${batch.id}`);
  await screen.findByText('No formatter for invoice batches');
  await user.click(screen.getByRole('link', { name: 'Write a Formatter' }));
  expect(await screen.findByRole('tab', { name: 'Invoices Batch' })).toHaveAttribute('aria-selected', 'true');
});

test('a list without any filter does not blame the filters for being empty', async () => {
  const { user, broker, visit, networkIdle } = await startInNewBranch();
  const main = within(screen.getByRole('main'));

  await visit(`/browse/branches/${broker.id}/projects`);
  await user.click(await screen.findByRole('button', { name: 'Show All Projects' }));
  await screen.findByText('No projects yet');

  await visit(`/browse/branches/${broker.id}/feedback`);
  await user.click(await screen.findByRole('button', { name: 'Show All Days' }));
  await screen.findByText('No feedback yet');

  await visit(`/browse/branches/${broker.id}/material-suppliers`);
  await user.click(await screen.findByRole('button', { name: 'Clear Status' }));
  await networkIdle();
  expect(main.getByRole('combobox', { name: 'Status' })).toHaveTextContent('All');
  expect(main.getByText('No active material suppliers')).toBeVisible();
});
