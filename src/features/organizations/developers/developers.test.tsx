import { addMember } from '@demo/domains/people/members';
import { screen, waitFor, within } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { pickOption } from '@testing/pick-option';
import { type AppOptions, startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

const DEVELOPERS = '/browse/branches/1/developers';
const CLASSIFICATION = '/1/trucker-certification-classifications/1';

async function start(path: string, options?: AppOptions) {
  const started = await startApp({ as: 'planner', at: `${DEVELOPERS}${path}`, ...options });
  await started.networkIdle();

  return started;
}

const button = (name: string | RegExp) => screen.getByRole('button', { name });

test('the list is narrowed by external id', async () => {
  await start('?external-developer-id=HRB', {
    prepare: ({ db }) =>
      db.add('developers', { name: 'Harbor Homes', 'external-developer-id': 'HRB', broker: 1 }),
  });

  const links = within(await screen.findByRole('list', { name: 'Developers' })).getAllByRole('link');
  expect(links.map((link) => link.textContent)).toEqual(['Harbor Homes']);
});

test("a developer's own manager is refused the branch's list", async () => {
  await start('', { as: 'developer' });

  await screen.findByText('You do not have permission to view that screen.');
});

test('a developer that the server will not delete stays, with a message', async () => {
  const { user, router } = await start('/1/edit');

  await user.click(button(/More/));
  await user.click(await screen.findByRole('menuitem', { name: 'Delete' }));
  await user.click(await screen.findByRole('button', { name: 'Delete Developer' }));

  await screen.findByText('There was a problem deleting the developer.');
  expect(router.current?.address).toBe(`${DEVELOPERS}/1/edit`);
});

test('a manager who deletes their own developer reads that it is gone, on a page that they may open', async () => {
  const { user, app, router } = await start('/901/edit', {
    as: 'developer',
    prepare({ db }) {
      const [manager] = db.where('users', { 'email-address': 'developer@example.com' });
      const harbor = db.add('developers', { id: 901, name: 'Harbor Homes', broker: 1 });
      if (manager) addMember(harbor, manager, { kind: 'manager' });
    },
  });

  await user.click(button(/More/));
  await user.click(await screen.findByRole('menuitem', { name: 'Delete' }));
  await user.click(await screen.findByRole('button', { name: 'Delete Developer' }));

  await waitFor(() => expect(router.current?.address).toBe('/browse'));
  expect(flashTexts(app)).toEqual(['Harbor Homes has been deleted.']);
});

test("a reference type's form leads back to the list", async () => {
  const { user } = await start('/1/reference-types/1', { as: 'developer' });

  await user.type(await screen.findByRole('textbox', { name: 'Name' }), ' 2');
  await user.click(button('Update'));

  await screen.findByRole('link', { name: 'Contract Number 2' });
});

test('a member who may not change the reference types reads one, without a form', async () => {
  await start('/1/reference-types/1', {
    as: 'outsider',
    prepare: ({ db }) => addMember(db.get('developers', 1), db.get('users', 9), { kind: 'operations' }),
  });

  await screen.findByRole('heading', { name: 'Contract Number' });
  expect(screen.queryByRole('textbox', { name: 'Name' })).toBeNull();
});

test('a trucker is certified, a trailer gets a multiplier of 0, and a refused change leaves it', async () => {
  const { user, demo } = await start(CLASSIFICATION, {
    prepare({ db }) {
      db.add('truckers', { id: 901, 'company-name': 'Aardvark Hauling', broker: 1, 'is-active': true });
      db.add('trailers', { number: 'A1', trucker: 901 });
      db.add('trailers', { number: 'A2', trucker: 901, 'in-service': false });
    },
  });

  await user.click(await screen.findByRole('button', { name: 'New Certification' }));
  await pickOption(user, /Trucker/, 'Aardvark Hauling');
  await user.click(button('Create'));
  await user.click(await screen.findByRole('link', { name: 'Aardvark Hauling' }));

  await user.click(await screen.findByRole('button', { name: 'New Multiplier' }));
  await pickOption(user, /Trailer/, 'A1');
  await pickOption(user, /Multiplier/, '0.00');
  await user.click(button('Create'));
  const multipliers = await screen.findByRole('list', { name: 'Trailer multipliers' });
  expect(demo.db.all('developer-trucker-certification-multipliers').at(-1)?.get('multiplier')).toBe(0);

  await user.click(await within(multipliers).findByRole('button'));
  await user.click(await screen.findByRole('menuitem', { name: 'Edit' }));
  demo.faults.add({ method: 'PATCH', status: 422, detail: 'The period is closed' });
  await pickOption(user, /Multiplier/, '0.02');
  await user.click(button('Update'));
  await screen.findByText('The period is closed');
  await user.click(button('Cancel'));

  await waitFor(() => expect(multipliers.textContent).toBe('Trailer A10.00'));
});

test('a trucker whose certification is to end on "12/31" is certified until next December', async () => {
  const { user } = await start(CLASSIFICATION);
  await user.click(await screen.findByRole('button', { name: 'New Certification' }));
  const end = await screen.findByRole('textbox', { name: 'Ends' });

  await user.type(end, '12/31{Tab}');
  expect(end).toHaveValue('2026-12-31');
});

test("a developer's manager adds a certification requirement, but is refused its edit screen", async () => {
  const { user, demo, visit } = await start('/1/certification-requirements/new', { as: 'developer' });

  await pickOption(user, /Certification type/, 'Signed Hauling Agreement');
  await user.click(button('Create'));
  await screen.findByRole('heading', { name: 'Signed Hauling Agreement' });
  expect(demo.db.all('certification-requirements').at(-1)?.one('required-by')?.type).toBe('developers');

  await visit(`${DEVELOPERS}/1/certification-requirements/1/edit`);
  await screen.findByText('You do not have permission to view that screen.');
});

test("a plan's form adds a missing developer, and forgets one that was given up", async () => {
  const { user, demo, store, visit } = await start('');
  const [plan] = demo.db.where('job-production-plans', { customer: 1, status: 'editing' });
  await visit(`/browse/branches/1/customers/1/job-production-plans/${plan?.id}/edit`);

  for (const [name, answer] of [
    ['Given Up', 'Cancel'],
    ['Harbor Homes', 'Create'],
  ] as const) {
    await user.click(await screen.findByRole('combobox', { name: 'Developer' }));
    await user.keyboard(name);
    await user.click(await screen.findByRole('option', { name: new RegExp(name) }));
    await user.click(within(await screen.findByRole('dialog')).getByRole('button', { name: answer }));
  }

  await waitFor(() => expect(plan?.one('developer')?.text('name')).toBe('Harbor Homes'));
  expect(store.peekAll('developer').filter(({ isNew }) => isNew)).toEqual([]);
});

test('the spend report adds up the truckers of every chosen classification, and says when none is chosen', async () => {
  const { user, demo, networkIdle } = await start('/1/spend-report', {
    prepare({ db }) {
      db.add('developer-trucker-certifications', {
        developer: 1,
        trucker: 2,
        classification: db.add('developer-trucker-certification-classifications', {
          developer: 1,
          name: 'Woman-Owned',
        }),
        'start-on': '2026-01-01',
      });
    },
  });
  const truckersAskedFor = () => {
    const request = demo.requests.findLast(({ address }) => address.startsWith('/v1/time-cards'));
    return /filter\[trucker]=([\d,]*)/.exec(request?.address ?? '')?.[1]?.split(',');
  };
  expect(truckersAskedFor()).not.toContain('2');

  await pickOption(user, 'Classifications', 'Woman-Owned');
  await networkIdle();
  expect(truckersAskedFor()).toEqual(expect.arrayContaining(['1', '2']));

  await user.click(await screen.findByRole('option', { name: 'Woman-Owned' }));
  await user.click(await screen.findByRole('option', { name: 'Small Local Business' }));
  expect(await screen.findByText('Choose a classification')).toBeVisible();
});
