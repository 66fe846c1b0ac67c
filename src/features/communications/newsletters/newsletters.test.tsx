import { screen, waitFor } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { startApp } from '@testing/start-app';
import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';
import { NewsletterAudiences } from './audiences';
import { publicationOf, publicationValues } from './publication';

const NEWSLETTERS = '/browse/branches/1/newsletters';

const press = async (user: Awaited<ReturnType<typeof startApp>>['user'], name: string | RegExp) =>
  user.click(await screen.findByRole('button', { name }));

/** A branch's unpublished newsletter with an audience, opened by its planner. */
async function startDraft() {
  const started = await startApp({
    as: 'planner',
    at: `${NEWSLETTERS}/901/edit`,
    prepare({ db }) {
      db.add('newsletters', {
        id: 901,
        summary: 'Tarps',
        body: 'Close them.',
        organization: 'Broker|1',
        'user-scopes': ['having_trucker_membership'],
      });
    },
  });
  const newsletter = started.demo.db.get('newsletters', 901);
  const messages = () =>
    started.demo.db
      .where('communications', { user: 4 })
      .filter((message) => JSON.stringify(message.get('details')).includes('"Tarps'));

  return { ...started, newsletter, messages };
}

test('publishing notifies each reader once, and a later save notifies nobody', async () => {
  const { user, newsletter, messages, networkIdle, demo } = await startDraft();

  await press(user, 'Publish');
  await press(user, /^Publish Now/);
  await screen.findByText('Newsletter published');
  expect([newsletter.flag('is-published'), newsletter.text('published-on')]).toEqual([
    true,
    demo.db.calendar.today,
  ]);
  expect(messages()).toHaveLength(1);

  await user.type(screen.getByRole('textbox', { name: 'Body' }), ' Always.');
  await press(user, 'Update');
  await screen.findByText('Newsletter saved');
  await networkIdle();
  expect(newsletter.text('body')).toBe('Close them. Always.');
  expect(messages()).toHaveLength(1);
});

test('a schedule needs a day after today, and notifies in the morning of that day', async () => {
  const { user, newsletter, messages, demo, clock, store } = await startDraft();

  await press(user, 'Publish');
  await press(user, /^Schedule Publication/);
  expect(await screen.findByRole('button', { name: 'Schedule' })).toBeDisabled();
  expect(demo.requests.filter(({ method }) => method === 'PATCH')).toEqual([]);

  const day = screen.getByRole('textbox', { name: 'Publish on' });
  await user.type(day, demo.db.calendar.today);
  expect(screen.getByRole('button', { name: 'Schedule' })).toBeDisabled();

  await user.clear(day);
  await user.type(day, demo.db.calendar.day(1));
  await press(user, 'Schedule');
  await screen.findByText('Newsletter scheduled');
  expect(newsletter.text('published-on')).toBe(demo.db.calendar.day(1));
  expect(messages()).toEqual([]);

  clock.advance(24 * 3_600_000);
  await store.find('newsletter', '901', { reload: true });
  expect(messages()).toHaveLength(1);
});

test('a refused publication leaves the newsletter as it was and the text in the form', async () => {
  const { user, demo, store } = await startDraft();
  demo.faults.add({ method: 'PATCH', path: '/v1/newsletters', status: 422, detail: 'Too long', times: 1 });

  await user.type(await screen.findByRole('textbox', { name: 'Body' }), ' Always.');
  await press(user, 'Publish');
  await press(user, /^Publish Now/);

  expect(await screen.findByText('Too long')).toBeVisible();
  expect(screen.getByRole('textbox', { name: 'Body' })).toHaveValue('Close them. Always.');
  expect(store.peek('newsletter', '901')).toMatchObject({ isPublished: false, body: 'Close them.' });
});

test.each([
  ['trucker', '/browse/branches/1/truckers/1/newsletters'],
  ['planner', NEWSLETTERS],
] as const)("after deleting a trucker's newsletter the %s is at %s", async (as, list) => {
  const { user, router } = await startApp({
    as,
    at: '/browse/branches/1/truckers/1/newsletters/902/edit',
    prepare: ({ db }) => db.add('newsletters', { id: 902, body: 'Old', organization: 'Trucker|1' }),
  });

  await press(user, 'Delete');
  await press(user, 'Tap To Confirm Delete');

  await waitFor(() => expect(router.current?.address).toBe(`${list}?isPublished=false`));
});

test('a new newsletter belongs to its customer, and is opened to be published', async () => {
  const { user, demo, router } = await startApp({
    as: 'customer',
    at: '/browse/branches/1/customers/1/newsletters/new',
  });

  await user.type(await screen.findByRole('textbox', { name: 'Body' }), 'Hello');
  await pickOption(user, 'Audience', 'Customer managers');
  await user.keyboard('{Escape}');
  await press(user, 'Create');

  await waitFor(() => expect(router.current?.path).toMatch(/customers\/1\/newsletters\/\d+\/edit$/));
  const saved = demo.db.all('newsletters').at(-1);
  expect([saved?.one('organization')?.reference, saved?.get('user-scopes')]).toEqual([
    'Customer|1',
    ['having_customer_manager_membership'],
  ]);
});

test('each kind of organization can address its own people', async () => {
  const { app } = await startServices();
  const audiences = app.use(NewsletterAudiences);
  await audiences.load();
  const scopesOf = (type?: string) => audiences.forOrganization(type).map(({ value }) => value);

  const all = scopesOf();
  expect(all).toContain('admins');
  expect(scopesOf('broker')).toEqual(all.filter((scope) => scope !== 'admins'));
  expect(scopesOf('trucker').join()).not.toMatch(/admins|customer/);
  expect(scopesOf('customer')).toEqual([
    'having_broker_membership',
    'having_customer_membership',
    'having_customer_manager_membership',
  ]);
});

test('a newsletter that goes out at once bears the day in Chicago', () => {
  const now = new Date('2026-06-10T03:00:00Z');
  expect(publicationValues('publish', { now })).toMatchObject({ publishedOn: '2026-06-09' });
  expect(publicationOf({ isPublished: true, publishedOn: '2026-06-10' }, '2026-06-09')).toBe('scheduled');
  expect(publicationOf({ isPublished: true, publishedOn: '2026-06-09' }, '2026-06-09')).toBe('published');
});
