import { act, screen, waitFor } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

const PLANS = '/browse/branches/1/job-production-plans';

const button = (name: string) => screen.findByRole('button', { name });

test('a tour leads through the parts on the screen, and is offered until it is finished', async () => {
  const { user, demo, visit, networkIdle } = await startApp({
    as: 'operations',
    at: PLANS,
    hasLateRequests: true,
    prepare({ db }) {
      const tour = db.all('ui-tours')[0];
      db.add('ui-tour-steps', {
        'ui-tour': tour,
        sequence: 0,
        name: 'Not on this screen',
        abbreviation: 'elsewhere',
      });
    },
  });

  await user.click(await button('Start Tour'));
  expect(screen.getByText('Step 1 of 5')).toBeVisible();
  expect(screen.getByText('Choose the days')).toBeVisible();

  for (let step = 1; step < 5; step++) await user.click(await button('Next'));
  await user.click(await button('Finish'));

  const outcomes = () => demo.db.where('user-ui-tours', { user: 8 });
  await waitFor(() => expect(outcomes().map((each) => each.text('completed-at') !== '')).toEqual([true]));

  const looks = () => demo.requests.filter(({ address }) => address.includes('user-ui-tours.ui-tour'));
  await visit('/browse');
  const lookCount = looks().length;
  await visit(PLANS);
  await waitFor(() => expect(looks().length).toBeGreaterThan(lookCount));
  await act(networkIdle);
  expect(screen.queryByRole('button', { name: 'Start Tour' })).toBeNull();
});

test('a skipped tour is noted as skipped', async () => {
  const { user, demo } = await startApp({ as: 'operations', at: PLANS, hasLateRequests: true });

  await user.click(await button('Skip'));

  await waitFor(() =>
    expect(demo.db.where('user-ui-tours', { user: 8 })[0]?.text('skipped-at')).not.toBe(''),
  );
});

test('a step opens its part when it is reached, and the next step closes it', async () => {
  const { user } = await startApp({
    as: 'operations',
    at: PLANS,
    hasLateRequests: true,
    prepare({ db }) {
      for (const step of db.all('ui-tour-steps')) step.remove();
      db.add('ui-tour-steps', {
        'ui-tour': db.all('ui-tours')[0],
        sequence: 1,
        name: 'Settings',
        abbreviation: 'click:plan-settings',
      });
      db.add('ui-tour-steps', {
        'ui-tour': db.all('ui-tours')[0],
        sequence: 2,
        name: 'A new plan',
        abbreviation: 'new-plan',
      });
    },
  });

  await user.click(await button('Start Tour'));
  expect(await screen.findByRole('dialog')).toBeVisible();

  await user.click(await button('Next'));
  expect(screen.getByText('A new plan')).toBeVisible();
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
});

test('a step can point at a part that every page has', async () => {
  const { user } = await startApp({
    as: 'operations',
    at: PLANS,
    hasLateRequests: true,
    prepare({ db }) {
      for (const step of db.all('ui-tour-steps')) step.remove();
      for (const [index, abbreviation] of ['page-toolbar', 'elsewhere'].entries())
        db.add('ui-tour-steps', {
          'ui-tour': db.all('ui-tours')[0],
          sequence: index,
          name: abbreviation,
          abbreviation,
        });
    },
  });

  await user.click(await button('Start Tour'));

  expect(screen.getByText('Step 1 of 1')).toBeVisible();
  expect(document.querySelectorAll('.outline-accent')).toHaveLength(1);
});
