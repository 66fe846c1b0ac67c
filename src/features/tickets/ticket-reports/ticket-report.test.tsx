import { PageRefresh } from '@data/polling/page-refresh';
import { act, screen, waitFor } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

test.each([
  ['the page of a report', '/browse/branches/1/ticket-reports/901'],
  ['the list of reports', '/browse/branches/1/ticket-reports'],
])('%s shows when the server has read the file', async (_name, at) => {
  const { app, demo } = await startApp({
    as: 'planner',
    at,
    prepare: ({ db }) =>
      db.add('ticket-reports', {
        id: 901,
        'file-name': 'plant.csv',
        'ticket-report-type': 1,
        'created-at': db.calendar.now,
      }),
  });
  await screen.findByText('Being read');

  demo.db.get('ticket-reports', 901).set({ 'transform-error': 'The file has no table.' });
  act(() => app.use(PageRefresh).trigger());
  await waitFor(() => expect(screen.queryByText('Being read')).toBeNull());
});
