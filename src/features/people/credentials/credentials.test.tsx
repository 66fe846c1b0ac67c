import { addMember } from '@demo/domains/people/members';
import { within, screen } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

test('a credential is given from an empty cell, dated, and deleted', async () => {
  const { user, demo } = await startApp({
    at: '/browse/branches/1/customers/901/user-credential-classifications',
    prepare({ db }) {
      const customer = db.add('customers', { id: 901, 'company-name': 'Small Paving', broker: 1 });
      addMember(customer, db.get('users', 9));
      db.add('user-credential-classifications', { name: 'Rigging', organization: customer });
    },
  });
  const button = (name: string | RegExp) => screen.findByRole('button', { name });
  const held = () => demo.db.get('users', 9).many('user-credentials');

  await screen.findByText('Nobody matches');
  await user.click(screen.getByRole('switch', { name: 'Laborers Only' }));

  demo.faults.add({ method: 'POST', path: '/v1/user-credentials', status: 422, detail: 'Not yet', times: 1 });
  await user.click(await button('Give Olive Tanaka Rigging'));
  await screen.findByText(/Not yet/);

  await user.click(await button('Give Olive Tanaka Rigging'));
  await user.click(await button('Active'));
  expect(held()[0]?.text('issued-on')).toBe(demo.db.calendar.day(0));

  // In June, the last December is nearer than the next one.
  await user.type(await screen.findByRole('textbox', { name: 'Expires on' }), '12/31');
  await user.click(await button('Save'));
  await user.click(await button('Until Dec 31, 2026'));

  await screen.findByRole('textbox', { name: 'Expires on' });
  await user.click(await button('Delete'));
  await user.click(within(await screen.findByRole('alertdialog')).getByRole('button', { name: 'Delete' }));
  await button('Give Olive Tanaka Rigging');
  expect(held()).toEqual([]);
});

test('a credential that was given is there, although the grid could not be told', async () => {
  const { user, demo } = await startApp({
    at: '/browse/branches/1/customers/1/user-credential-classifications?isFilteringLaborers=false',
    prepare({ db }) {
      addMember(db.get('customers', 1), db.get('users', 9));
      db.add('user-credential-classifications', { name: 'Rigging', organization: 'Customer|1' });
    },
  });
  const give = await screen.findByRole('button', { name: 'Give Olive Tanaka Rigging' });

  demo.faults.add({ method: 'GET', path: '/v1/user-credentials', status: 500, detail: 'Down', times: 1 });
  await user.click(give);

  await screen.findByRole('button', { name: 'Active' });
  expect(screen.queryByRole('button', { name: 'Give Olive Tanaka Rigging' })).toBeNull();
});

test('a new type becomes a column of the grid', async () => {
  const { user } = await startApp({ at: '/browse/branches/1/customers/1/user-credential-classifications' });

  await user.click(await screen.findByRole('tab', { name: 'Types' }));
  await user.click(await screen.findByRole('button', { name: 'New Credential Type' }));
  await user.type(await screen.findByRole('textbox', { name: 'Name' }), 'Rigging{Enter}');
  await screen.findByRole('link', { name: 'Rigging' });

  await user.click(screen.getByRole('tab', { name: 'Credentials' }));
  expect(await screen.findByRole('columnheader', { name: 'Rigging' })).toBeVisible();
});

test("all of a person's credentials get one expiry, and keep their own days of issue", async () => {
  const { user, demo } = await startApp({
    at: '/browse/branches/1/customers/1/user-credential-classifications?isFilteringLaborers=false',
    prepare({ db }) {
      addMember(db.get('customers', 1), db.get('users', 9));

      for (const [name, day] of Object.entries({ Rigging: '2020-01-01', Welding: '2021-02-02' })) {
        const type = db.add('user-credential-classifications', { name, organization: 'Customer|1' });
        db.add('user-credentials', { user: 9, 'user-credential-classification': type, 'issued-on': day });
      }
    },
  });

  await user.click(await screen.findByRole('button', { name: 'Edit all credentials of Olive Tanaka' }));
  const issuedOn = await screen.findByRole('textbox', { name: 'Issued on' });
  expect(issuedOn).toHaveAccessibleDescription(/These differ/);

  await user.click(issuedOn);
  await user.type(screen.getByRole('textbox', { name: 'Expires on' }), '2099-01-31');
  await user.click(screen.getByRole('button', { name: 'Save' }));

  await screen.findByText('Credential updated.');
  const held = demo.db.get('users', 9).many('user-credentials');
  expect(held.map((each) => [each.text('issued-on'), each.text('expires-on')])).toEqual([
    ['2020-01-01', '2099-01-31'],
    ['2021-02-02', '2099-01-31'],
  ]);
});
