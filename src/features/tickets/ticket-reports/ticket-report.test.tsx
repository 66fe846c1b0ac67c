import { PageRefresh } from '@data/polling/page-refresh';
import { act, screen } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { test } from 'vitest';

test('the page of a report shows when the server has read the file', async () => {
  const { app, demo } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/ticket-reports/901',
    prepare: ({ db }) =>
      db.add('ticket-reports', { id: 901, 'file-name': 'plant.csv', 'ticket-report-type': 1 }),
  });
  await screen.findByText('Being read');

  demo.db.get('ticket-reports', 901).set({ 'transform-error': 'The file has no table.' });
  act(() => app.use(PageRefresh).trigger());
  await screen.findByText('Not read');
});
