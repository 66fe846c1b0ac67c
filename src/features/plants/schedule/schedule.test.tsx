import { PageRefresh } from '@data/polling/page-refresh';
import { act, screen } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

test('a schedule that stays open follows what planners change', async () => {
  const { app, demo } = await startApp({
    as: 'supplier',
    at: '/browse/branches/1/material-suppliers/1/schedule',
  });
  const [plan] = demo.db.where('job-production-plans', {
    'job-name': 'Millbrook High School Lots',
    'start-on': demo.db.calendar.today,
  });
  await screen.findAllByText(/^Millbrook High School Lots/);

  plan?.many('job-production-plan-segments')[0]?.set({ quantity: 425 });
  plan?.many('job-production-plan-material-types')[0]?.set({ quantity: 425 });
  act(() => app.use(PageRefresh).trigger());

  expect(await screen.findByText(/N50 Binder 19 mm 425 tons/)).toBeDefined();
});

test('"Reset" leads from other days back to the coming week', async () => {
  const { user } = await startApp({
    as: 'supplier',
    at: '/browse/branches/1/material-suppliers/1/schedule?start-on=2026-06-01&end-on=2026-06-02',
  });
  expect(screen.queryAllByText(/^Millbrook High School Lots/)).toEqual([]);

  await user.click(screen.getByRole('button', { name: 'Reset' }));
  await screen.findAllByText(/^Millbrook High School Lots/);
  expect(screen.queryByRole('button', { name: 'Reset' })).toBeNull();
});

test('only a plan that is not approved yet shows its status', async () => {
  await startApp({
    as: 'supplier',
    at: '/browse/branches/1/material-suppliers/1/schedule',
    prepare({ db }) {
      for (const plan of db.all('job-production-plans'))
        plan.set({
          status: plan.text('job-name') === 'Millbrook High School Lots' ? 'submitted' : 'approved',
        });
    },
  });

  const [draft] = await screen.findAllByText('Submitted');
  expect(draft?.closest('li')).toHaveTextContent(/^Millbrook High School Lots/);
  expect(screen.queryByText('Approved')).toBeNull();
});

test('a plan still shows although its plant was switched off', async () => {
  await startApp({
    as: 'supplier',
    at: '/browse/branches/1/material-suppliers/1/schedule',
    prepare({ db }) {
      for (const site of db.where('material-sites', { 'material-supplier': 1 }))
        site.set({ 'operating-status': 'inactive' });
    },
  });

  await screen.findAllByText(/^Millbrook High School Lots/);
});

test('a job whose tons are not known yet shows on its day', async () => {
  await startApp({
    as: 'supplier',
    at: '/browse/branches/1/material-suppliers/1/schedule',
    prepare({ db }) {
      const [plan] = db.where('job-production-plans', {
        'job-name': 'Millbrook High School Lots',
        'start-on': db.calendar.today,
      });
      plan?.many('job-production-plan-segments')[0]?.set({ quantity: null });
      plan?.many('job-production-plan-material-types')[0]?.set({ quantity: 0, 'is-quantity-unknown': true });
    },
  });

  const list = await screen.findByRole('list', { name: 'Quantity not known yet' });
  expect(list).toHaveTextContent(/^Millbrook.*N50 Binder 19 mm at North Aurora Asphalt Plant/);
});
