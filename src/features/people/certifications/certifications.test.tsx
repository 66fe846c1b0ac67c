import type { DemoServer } from '@demo/server/demo-server';
import { screen, waitFor, within } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { startApp } from '@testing/start-app';
import { CHICAGO } from '@testing/zones';
import { expect, test } from 'vitest';
import { yearAfter } from './year-after';

const TYPES = '/browse/branches/1/certification-types';

test('a year after 29 February is 28 February', () => {
  expect(yearAfter(new Date('2028-02-29T06:00Z'), CHICAGO)).toEqual(new Date('2029-02-28T06:00Z'));
});

test("the edit guard waits for the server's statuses", async () => {
  const { demo, visit, router } = await startApp({ at: '/browse/branches/1/truckers/1' });
  demo.faults.add({ method: 'GET', path: '/v1/certifications', delay: 100 });

  await visit('/browse/branches/1/truckers/1/certifications/1/edit');

  await screen.findByRole('combobox', { name: 'Status' });
  expect(router.current?.address).toMatch(/\/edit$/);
});

test.each([
  ['take back', 'edit', 'Update'],
  ['delete', 'edit/destroy', 'Delete Certification'],
])('a trucker does not %s what was approved while the page was open', async (_, page, button) => {
  const { user, demo } = await startApp({
    as: 'trucker',
    at: `/browse/branches/1/truckers/1/certifications/901/${page}`,
    prepare: ({ db }) =>
      db.add('certifications', {
        id: 901,
        'certification-type': 1,
        certifies: 'Trucker|1',
        status: 'submitted',
        'expires-at': '2031-01-01T06:00:00Z',
      }),
  });
  const certification = demo.db.get('certifications', 901);

  if (page === 'edit') await pickOption(user, 'Status', 'Editing');
  const press = await screen.findByRole('button', { name: button });
  certification.set({ status: 'approved' });
  await user.click(press);

  await screen.findByText('You are not permitted to edit the certification due to its current status.');
  expect(demo.db.get('certifications', 901).text('status')).toBe('approved');
});

test('a second press deletes a certification although the first got no response', async () => {
  const { user, demo, router } = await startApp({
    as: 'trucker',
    at: '/browse/branches/1/truckers/1/certifications/901/edit/destroy',
    prepare: ({ db }) =>
      db.add('certifications', {
        id: 901,
        certifies: 'Trucker|1',
        status: 'editing',
        'certification-type': db.all('certification-types')[0],
      }),
  });
  const press = await screen.findByRole('button', { name: 'Delete Certification' });

  demo.faults.add({ method: 'DELETE', drop: 'response', times: 2 });
  await user.click(press);
  await screen.findByText(/could not be reached/);
  await user.click(press);
  await waitFor(() => expect(router.current?.path).toMatch(/certifications$/));
});

test('a trucker reads the files of an approved certification, and cannot replace them', async () => {
  await startApp({
    as: 'trucker',
    at: '/browse/branches/1/truckers/1/certifications/901',
    prepare({ db }) {
      const certification = db.add('certifications', {
        id: 901,
        'certification-type': 1,
        certifies: 'Trucker|1',
        status: 'approved',
      });
      db.add('file-attachments', {
        'attached-to': certification,
        'file-name': 'proof.pdf',
        'object-key': 'proof.pdf',
      });
    },
  });

  await screen.findByRole('link', { name: 'proof.pdf' });
  expect(screen.queryByRole('button', { name: 'Add Files' })).toBeNull();
  expect(screen.queryByRole('button', { name: /^More actions/ })).toBeNull();
});

test('a certification is proposed to expire a year after it takes effect, and a typed day is the next such day', async () => {
  const { user } = await startApp({ at: '/browse/branches/1/truckers/1/certifications/new' });
  const effectiveAt = await screen.findByRole('textbox', { name: 'Effective at' });

  await user.clear(effectiveAt);
  await user.type(effectiveAt, '2028-02-29{Tab}');

  const expiresAt = screen.getByRole('textbox', { name: 'Expires at' });
  expect(expiresAt).toHaveValue('2029-02-28');

  await user.clear(expiresAt);
  await user.type(expiresAt, '12/31{Tab}');
  expect(expiresAt).toHaveValue('2026-12-31');
});

test('a requirement that is to end on "12/31" ends next December, and not last December', async () => {
  const { user } = await startApp({ at: '/browse/branches/1/certification-requirements/new' });
  const end = await screen.findByRole('textbox', { name: 'Period end' });

  await user.type(end, '12/31{Tab}');
  expect(end).toHaveValue('2026-12-31');
});

test('a branch can approve a certification although the list of types cannot be loaded', async () => {
  const { user, demo } = await startApp({
    at: '/browse/branches/1/truckers/1/certifications/901/edit',
    prepare({ db, faults }) {
      faults.add({ path: /^\/v1\/certification-types\?/, status: 500 });
      db.add('certifications', {
        id: 901,
        'certification-type': 1,
        certifies: 'Trucker|1',
        status: 'submitted',
        'expires-at': '2031-01-01T06:00:00Z',
      });
    },
  });

  await pickOption(user, 'Status', 'Approved');
  await user.click(screen.getByRole('button', { name: 'Update' }));
  await waitFor(() => expect(demo.db.get('certifications', 901).text('status')).toBe('approved'));
});

test("a certification's photo opens on a page of its own, and a document opens by itself", async () => {
  const { user } = await startApp({
    at: '/browse/branches/1/truckers/1/certifications/1',
    prepare({ db }) {
      for (const name of ['permit.jpg', 'permit.pdf'])
        db.add('file-attachments', {
          'attached-to': db.get('certifications', 1),
          'file-name': name,
          'object-key': name,
        });
    },
  });
  expect((await screen.findByRole('link', { name: 'permit.pdf' })).getAttribute('href')).toContain('http');

  await user.click(screen.getByRole('link', { name: 'permit.jpg' }));
  await screen.findByRole('heading', { name: 'permit.jpg' });
});

test('a certification does not expire before it takes effect, and the user is warned if it does on the same day', async () => {
  const { user, demo } = await startApp({
    at: '/browse/branches/1/truckers/1/certifications/901/edit',
    prepare: ({ db }) =>
      db.add('certifications', {
        id: 901,
        'certification-type': 1,
        certifies: 'Trucker|1',
        status: 'submitted',
        'effective-at': '2031-01-01T06:00:00Z',
        'expires-at': '2030-01-01T06:00:00Z',
      }),
  });

  await pickOption(user, 'Status', 'Approved');
  await user.click(screen.getByRole('button', { name: 'Update' }));

  await screen.findByText('Must not be before it takes effect');
  expect(demo.db.get('certifications', 901).text('status')).toBe('submitted');

  const expiresAt = screen.getByRole('textbox', { name: 'Expires at' });
  await user.clear(expiresAt);
  await user.type(expiresAt, '2031-01-01{Tab}');
  await screen.findByText('That is the day on which it takes effect.');

  await user.click(screen.getByRole('button', { name: 'Update' }));
  await waitFor(() => expect(demo.db.get('certifications', 901).text('status')).toBe('approved'));
});

test("the branch's report begins with what waits for its review, then with what lapses next", async () => {
  const addFor = (db: DemoServer['db'], trucker: number, year: string | null, status = 'approved') =>
    db.add('certifications', {
      'certification-type': 901,
      certifies: `Trucker|${trucker}`,
      'expires-at': year && `${year}-06-01T05:00:00Z`,
      status,
    });

  await startApp({
    as: 'planner',
    at: '/browse/branches/1/monitor/trucker-certifications-report?certificationType=901',
    prepare({ db }) {
      db.add('certification-types', { id: 901, name: 'Hazmat', broker: 1, 'can-apply-to': 'Trucker' });
      addFor(db, 1, null);
      addFor(db, 1, '2021');
      addFor(db, 2, '2033');
      addFor(db, 3, '2031');
      addFor(db, 3, '2034', 'submitted');
    },
  });

  const rows = within(await screen.findByRole('list', { name: 'Certifications' })).findAllByRole('listitem');
  expect((await rows).map((row) => /20\d\d/.exec(row.textContent)?.[0])).toEqual([
    '2034',
    '2031',
    '2033',
    undefined,
    '2021',
  ]);
});

test('in June, the report of what expires before "12/31" is about this year', async () => {
  const { user, router } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/monitor/trucker-certifications-report',
  });

  await user.click(await screen.findByRole('button', { name: /^More/ }));
  await user.type(await screen.findByLabelText('Expires before'), '12/31{Tab}');
  await waitFor(() => expect(router.current?.address).toContain('expiresBefore=2026-12-31'));
});

test('a certification is called destroyed only once the server has destroyed it', async () => {
  const { user, demo, router } = await startApp({
    at: '/browse/branches/1/truckers/1/certifications/1/edit/destroy',
  });
  demo.faults.add({ method: 'DELETE', path: '/v1/certifications', status: 422, detail: 'In use', times: 1 });

  await user.click(await screen.findByRole('button', { name: 'Delete Certification' }));
  await screen.findByText('In use');
  expect(screen.queryByText(/successfully destroyed/)).toBeNull();

  await user.click(screen.getByRole('button', { name: 'Delete Certification' }));
  await screen.findByText('The certification was successfully destroyed.');
  await waitFor(() => expect(router.current?.path).toBe('/browse/branches/1/truckers/1/certifications'));
});

test('a type is called deleted only once the server has deleted it', async () => {
  const { user, demo, router } = await startApp({
    as: 'planner',
    at: `${TYPES}/901`,
    prepare: ({ db }) =>
      db.add('certification-types', { id: 901, name: 'Hazmat', broker: 1, 'can-apply-to': 'Trucker' }),
  });
  demo.faults.add({
    method: 'DELETE',
    path: '/v1/certification-types',
    status: 422,
    detail: 'In use',
    times: 1,
  });

  await user.click(await screen.findByRole('button', { name: /More actions/ }));
  await user.click(screen.getByRole('menuitem', { name: 'Delete' }));
  await user.click(screen.getByRole('button', { name: 'Delete' }));
  await screen.findByText('In use');
  expect(screen.queryByText(/was deleted/)).toBeNull();

  await user.click(screen.getByRole('button', { name: 'Delete' }));
  await screen.findByText("Certification Type 'Hazmat' was deleted");
  await waitFor(() => expect(router.current?.address).toBe(TYPES));
});

test.each([
  ['/new', "You don't have permissions to create a new certification type", TYPES],
  ['/1/edit', 'certification type cannot be edited.', `${TYPES}/1`],
])('an operations member is turned away from %s', async (path, message, landing) => {
  const { router } = await startApp({ as: 'operations', at: `${TYPES}${path}` });

  await screen.findByText(message);
  await waitFor(() => expect(router.current?.address).toBe(landing));
});

test.each([
  ['to another screen', TYPES],
  ['to another requirement', '/browse/branches/1/certification-requirements/902/edit'],
])('who has gone on %s while a requirement is being deleted stays there', async (_, elsewhere) => {
  const { user, demo, router, visit, networkIdle } = await startApp({
    at: '/browse/branches/1/certification-requirements/901/edit',
    prepare({ db }) {
      for (const id of [901, 902])
        db.add('certification-requirements', { id, 'certification-type': 1, 'required-by': 'Broker|1' });
    },
  });
  await user.click(await screen.findByRole('button', { name: /^Delete/ }));

  const release = demo.faults.hold({ method: 'DELETE' });
  await user.click(screen.getByRole('button', { name: 'Confirm Delete' }));
  await visit(elsewhere);
  release();

  await waitFor(() => expect(demo.db.find('certification-requirements', 901)).toBeUndefined());
  await networkIdle();
  await router.settled();
  expect(router.current?.path).toBe(elsewhere);
});
