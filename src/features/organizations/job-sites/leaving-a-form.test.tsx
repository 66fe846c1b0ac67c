import { FlashMessages } from '@platform/flash/flash-messages';
import { act, screen, waitFor } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

const LIST = '/browse/branches/1/customers/1/job-sites';
const EDIT = `${LIST}/1/edit`;

const nameField = () => screen.findByRole('textbox', { name: 'Name' });

async function openForm(address: string) {
  const { user, demo, router, ...rest } = await startApp({ at: '/now' });
  await act(async () => router.visit(address));
  const name = await nameField();

  /** Clicks Save, and waits for the request. Call the returned function to let the server respond. */
  async function save(fault: { method: string; drop?: boolean; status?: number }) {
    const respond = demo.faults.hold({ path: '/v1/job-sites', times: 1, ...fault });
    const count = demo.requests.length;
    await user.click(screen.getByRole('button', { name: 'Save' }));
    const isHeld = () =>
      demo.requests.slice(count).some(({ method, status }) => !status && method === fault.method);
    await waitFor(() => expect(isHeld()).toBe(true));
    return () => act(async () => respond());
  }

  return { ...rest, user, demo, router, name, save };
}

test('a link and Back ask before they drop a filled-in form, and Cancel does not', async () => {
  const { user, router } = await startApp({ at: LIST });
  await act(async () => router.visit(`${LIST}/new`));

  await user.type(await nameField(), 'Elm Street');
  act(() => router.visit('/now'));
  await user.click(await screen.findByRole('button', { name: 'Keep editing' }));
  await waitFor(() => expect(router.pending).toBeUndefined());
  expect(await nameField()).toHaveValue('Elm Street');

  await act(async () => router.back());
  await user.click(await screen.findByRole('button', { name: 'Discard' }));
  await waitFor(() => expect(router.current?.path).toBe(LIST));

  await act(async () => router.visit(`${LIST}/new`));
  await user.type(await nameField(), 'Elm');
  await user.click(screen.getByRole('button', { name: 'Cancel' }));
  await waitFor(() => expect(router.current?.path).toBe(LIST));
  expect(screen.queryByRole('alertdialog')).toBeNull();
});

test('a link that is pressed while a new site is being saved leads to a list that has it', async () => {
  const { user, router, name, save } = await openForm(`${LIST}/new`);
  await user.type(name, 'Aspen Street');
  await user.type(screen.getByRole('combobox', { name: 'Address' }), '1200 Quarry Road{Tab}');

  const respond = await save({ method: 'POST' });
  await act(async () => router.visit('/now'));
  await act(async () => router.visit(LIST));
  await respond();

  expect(await screen.findByText('Aspen Street')).toBeVisible();
  expect(router.current?.path).toBe(LIST);
});

test('a link and Back stay at a form that could not be saved', async () => {
  const { user, demo, router, name, save } = await openForm(EDIT);
  const site = demo.db.get('job-sites', 1);

  const refuse = await save({ method: 'PATCH', status: 422 });
  await act(async () => router.visit('/now'));
  await refuse();
  await screen.findByText(/told to fail/);
  await waitFor(() => expect(router.pending).toBeUndefined());

  await user.clear(name);
  await user.type(name, 'Elm Street');

  const dropResponse = await save({ method: 'PATCH', drop: true });
  await act(async () => router.back());
  await dropResponse();
  await screen.findByText(/could not be reached/);
  await waitFor(() => expect(router.pending).toBeUndefined());

  site.set({ name: 'Oak Street' });
  const respond = await save({ method: 'GET' });
  await act(async () => router.visit('/now'));
  await respond();
  await screen.findByText(/It now reads:\s“Oak Street”/);
  await waitFor(() => expect(router.pending).toBeUndefined());

  expect(await nameField()).toHaveValue('Elm Street');
  await user.click(screen.getByRole('button', { name: 'Save' }));
  await waitFor(() => expect(router.current?.path).toBe(`${LIST}/1`));
  expect(site.get('name')).toBe('Elm Street');
});

test('who would rather not wait for a slow save may leave at once', async () => {
  const { user, demo, router, name, save } = await openForm(EDIT);
  await user.type(name, ' West');

  const respond = await save({ method: 'PATCH' });
  await act(async () => router.visit('/now'));
  await user.click(await screen.findByRole('button', { name: 'Leave now' }));
  await waitFor(() => expect(router.current?.path).toBe('/now'));
  await respond();
  await waitFor(() => expect(demo.db.get('job-sites', 1).get('name')).toMatch(/ West$/));
});

test.each(['after', 'before'])(
  'a save that fails %s the next page has come is named, whatever else has failed for the same reason',
  async (when) => {
    const { app, user, router, name, save } = await openForm(EDIT);
    await user.type(name, ' West');

    const dropResponse = await save({ method: 'PATCH', drop: true });
    let showPage = () => {};
    const page = new Promise<void>((resolve) => (showPage = resolve));
    await act(async () => router.visit('/now'));
    const leave = await screen.findByRole('button', { name: 'Leave now' });
    router.addGate(() => page);
    await user.click(leave);
    app.use(FlashMessages).error('The server could not be reached. Check your connection and try again.');

    if (when === 'before') await dropResponse();
    await act(async () => showPage());
    await waitFor(() => expect(router.current?.path).toBe('/now'));
    if (when === 'after') await dropResponse();
    expect(await screen.findByText(/^Not saved: \w/)).toBeVisible();
  },
);

test('a link that is pressed while the saved site is read again leads on', async () => {
  const { user, demo, router, name, save } = await openForm(EDIT);
  await user.type(name, ' West');

  const respond = await save({ method: 'PATCH' });
  const respondAgain = demo.faults.hold({ method: 'GET', path: '/v1/job-sites/1' });
  await respond();
  await waitFor(() => expect(demo.db.get('job-sites', 1).get('name')).toMatch(/ West$/));
  // Another page is still loading when the save ends.
  await act(async () => {
    router.visit('/browse/branches/1/truckers');
    respondAgain();
  });
  await waitFor(() => expect(router.pending).toBeUndefined());
  expect(router.current?.path).toBe('/browse/branches/1/truckers');
});
