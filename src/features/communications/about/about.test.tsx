import { screen } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

test('the help page loads the culture values once, and its e-mail to support says who writes', async () => {
  const { demo, visit } = await startApp({
    as: 'planner',
    at: '/about',
    configuration: { supportEmail: 'help@example.com' },
  });

  expect(await screen.findByText('Everyone goes home')).toBeVisible();
  const address = screen.getByRole('link', { name: 'Write to Support' }).getAttribute('href') ?? '';
  expect(decodeURIComponent(address)).toBe(
    'mailto:help@example.com?body=\n\n----\n Ovan User: Paula Okafor (id: 2)',
  );

  await visit('/browse');
  await visit('/about');
  await screen.findByText('Everyone goes home');
  expect(demo.requests.filter((request) => request.address.includes('include=culture-values'))).toHaveLength(
    1,
  );
});

test('only administrators see the state of outside services', async () => {
  const { router } = await startApp({ as: 'planner', at: '/about/third-party-status' });

  expect(await screen.findByText('You do not have permission to view that screen.')).toBeVisible();
  expect(router.current?.path).not.toBe('/about/third-party-status');
});
