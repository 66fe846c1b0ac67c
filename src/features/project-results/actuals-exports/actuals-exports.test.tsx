import { screen, waitFor, within } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

test('the ticked plans of a project whose work is done are put through a formatter, and their file is listed', async () => {
  const { user, demo } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/projects/1/actuals-exports',
    prepare({ db }) {
      const [first, second, draft, underWay, rainedOut] = db.where('job-production-plans', { broker: 1 });
      for (const plan of db.all('job-production-plans')) plan.set({ project: null });
      first?.set({ project: 1, status: 'complete', 'job-name': 'Elm Street' });
      second?.set({
        project: 1,
        status: 'approved',
        'job-name': 'Oak Lot',
        'start-on': db.calendar.day(-1),
      });
      underWay?.set({
        project: 1,
        status: 'approved',
        'job-name': 'Mill Road',
        'start-on': db.calendar.today,
      });
      rainedOut?.set({
        project: 1,
        status: 'cancelled',
        'job-name': 'Pine Court',
        'start-on': db.calendar.day(-1),
      });
      draft?.set({ project: 1, status: 'editing', 'job-name': 'Ash Way' });
    },
  });

  await user.click(await screen.findByRole('checkbox', { name: /Elm Street/ }));
  expect(screen.getByRole('checkbox', { name: /Oak Lot/ })).not.toBeChecked();
  screen.getByRole('checkbox', { name: /Pine Court/ });
  expect(screen.queryByText(/Ash Way|Mill Road/)).toBeNull();

  // The branch has only one kind of file, so it is chosen already.
  await user.click(await screen.findByRole('button', { name: 'Create Job Cost CSV' }));

  await waitFor(() => expect(screen.getByText('Processing')).toBeVisible());
  const [file] = demo.db.all('project-actuals-exports').slice(-1);
  expect(file?.many('job-production-plans').map((plan) => plan.text('job-name'))).toEqual(['Elm Street']);
  expect(within(screen.getByRole('main')).getAllByRole('listitem')).toHaveLength(1);
});

test('plans that are in a file already say so, also beside the button that exports them again', async () => {
  const { user } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/projects/1/actuals-exports',
    prepare({ db }) {
      for (const plan of db.all('job-production-plans')) plan.set({ project: null });
      const [first, second, third] = db.where('job-production-plans', { broker: 1 });
      for (const plan of [first, second, third]) plan?.set({ project: 1, status: 'complete' });
      const addFile = (status: string, plan: unknown) =>
        db.add('project-actuals-exports', {
          organization: 'Broker|1',
          status,
          'job-production-plans': [plan],
        });
      addFile('processed', first);
      addFile('not_processed', second);
    },
  });

  expect(await screen.findAllByText('Exported')).toHaveLength(1);
  await user.click(screen.getByRole('checkbox', { name: /Select all/ }));
  screen.getByText('3 plans selected, 1 exported already');
});

test('whoever gets no response from accounting is told to look there before another try, and a refusal gives its reason', async () => {
  const { app, user, demo } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/projects/1/actuals-exports',
    prepare({ db }) {
      const plan = db.get('job-production-plans', 1).set({ project: 1, status: 'complete' });
      db.add('project-actuals-exports', {
        organization: 'Broker|1',
        status: 'processed',
        'job-production-plans': [plan],
      });
    },
  });
  const path = '/v1/organization-project-actuals-exports';
  demo.faults.add({ method: 'POST', path, drop: 'response', times: 1 });
  demo.faults.add({ method: 'POST', path, status: 422, detail: 'The period is closed', times: 1 });

  for (const notice of [/Look there before you send it again/, /The period is closed/]) {
    await user.click(await screen.findByRole('button', { name: 'Send to Accounting' }));
    await waitFor(() => expect(flashTexts(app).at(-1)).toMatch(notice));
  }
  expect(flashTexts(app)).toHaveLength(2);
});
