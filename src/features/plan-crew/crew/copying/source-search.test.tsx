import { addPlan } from '@demo/domains/plans/add-plan';
import { screen, waitFor } from '@testing-library/react';
import { startPiece } from '@testing/start-piece';
import { expect, test, vi } from 'vitest';
import { SourceSearch } from './source-search';

test('the plans of one search never pass for those of the next', async () => {
  const { show, user, store, demo } = await startPiece();
  const site = demo.db.get('job-sites', 1);
  const day = { 'start-on': '2031-05-12' };
  const plan = await store.find('job-production-plan', addPlan(site, day).id);
  demo.db.add('labor-requirements', {
    'job-production-plan': addPlan(site, { ...day, 'job-name': 'Elm Court' }),
    'resource-classification': 1,
  });

  show(<SourceSearch plan={plan} targets={[plan]} onSelect={vi.fn()} />);
  await screen.findByText(/Elm Court/);

  demo.faults.hold({ path: '/v1/job-production-plans' });
  await user.click(screen.getByRole('radio', { name: 'Templates' }));

  expect(screen.queryByText(/Elm Court/)).toBeNull();
});

test('each template with a crew can be found, however many there are', async () => {
  const { show, user, store, demo } = await startPiece();
  const site = demo.db.get('job-sites', 1);
  for (const letter of 'ABCDEFG') {
    const template = addPlan(site, {
      'is-template': true,
      'template-name': `Night crew ${letter}`,
      'start-on': null,
    });
    demo.db.add('labor-requirements', { 'job-production-plan': template, 'resource-classification': 1 });
  }
  const plan = await store.find('job-production-plan', addPlan(site).id);

  show(<SourceSearch plan={plan} targets={[plan]} onSelect={vi.fn()} />);
  await user.click(await screen.findByRole('radio', { name: 'Templates' }));
  await screen.findByText('Night crew A');
  await screen.findByText('Night crew G');

  await user.type(screen.getByRole('searchbox'), 'crew c');
  await waitFor(() => expect(screen.queryByText('Night crew A')).toBeNull());
  expect(screen.getByText('Night crew C')).toBeVisible();
});
