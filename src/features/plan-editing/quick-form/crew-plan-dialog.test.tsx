import { screen, waitFor } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { startPiece } from '@testing/start-piece';
import { expect, test, vi } from 'vitest';
import { CrewPlanDialog } from './crew-plan-dialog';
import { InlinePlanForm } from './inline-plan-form';

test("a plan from a laborer's cell warns of an absence, and a second try adds the laborer to the same plan", async () => {
  const { show, user, demo } = await startPiece();
  const { db } = demo;
  const laborer = db.add('laborers', { user: 1, organization: 'Customer|1', 'labor-classification': 1 });
  const absence = db.add('resource-unavailabilities', {
    resource: 'User|1',
    'start-at': '2031-05-12T13:00:00Z',
    'end-at': '2031-05-12T15:00:00Z',
  });
  const site = db
    .where('job-production-plans', { customer: 1, 'start-on': db.calendar.today })[0]
    ?.one('job-site');
  const afterSave = vi.fn();

  show(
    <CrewPlanDialog
      customerId="1"
      startOn="2031-05-12"
      startAt={new Date('2031-05-12T06:59:00-05:00')}
      resourceId={laborer.id}
      resourceClassificationId="1"
      afterSave={afterSave}
      onCancel={vi.fn()}
    />,
  );

  await screen.findByText(/booked or away/);
  await pickOption(user, 'Job site', new RegExp(site?.text('name') ?? ''));
  await user.click(screen.getByRole('button', { name: 'Create Plan' }));
  await screen.findByText(/Resource must not be unavailable$/);
  expect(afterSave).not.toHaveBeenCalled();

  absence.remove();
  await user.click(screen.getByRole('button', { name: 'Create Plan' }));
  await waitFor(() => expect(afterSave).toHaveBeenCalledOnce());

  const plans = db.where('job-production-plans', { 'start-on': '2031-05-12' });
  expect(
    plans.map((plan) => [
      plan.text('start-time'),
      plan.flag('requires-trucking'),
      plan.many('labor-requirements.resource'),
    ]),
  ).toEqual([['07:00', false, [laborer]]]);
});

test('the laborer comes onto the new plan although the board is left while that is being created', async () => {
  const { show, user, demo } = await startPiece();
  const { db } = demo;
  const laborer = db.add('laborers', { user: 1, organization: 'Customer|1', 'labor-classification': 1 });
  const site = db
    .where('job-production-plans', { customer: 1, 'start-on': db.calendar.today })[0]
    ?.one('job-site');

  const board = show(
    <CrewPlanDialog
      customerId="1"
      startOn="2031-05-12"
      resourceId={laborer.id}
      resourceClassificationId="1"
      afterSave={vi.fn()}
      onCancel={vi.fn()}
    />,
  );
  await pickOption(user, 'Job site', new RegExp(site?.text('name') ?? ''));
  const release = demo.faults.hold({ method: 'POST', path: '/v1/job-production-plans' });
  await user.click(screen.getByRole('button', { name: 'Create Plan' }));
  await waitFor(() => expect(demo.requests.at(-1)?.method).toBe('POST'));
  board.unmount();
  release();

  await waitFor(() =>
    expect(
      db
        .where('job-production-plans', { 'start-on': '2031-05-12' })
        .map((plan) => plan.many('labor-requirements.resource')),
    ).toEqual([[laborer]]),
  );
});

test('a project that cannot be loaded stops the save, and is no longer chosen at the next', async () => {
  const { show, user, demo } = await startPiece();
  const afterSave = vi.fn();
  const countBefore = demo.db.all('job-production-plans').length;
  const refuse = demo.faults.hold({ path: '/v1/projects/1', status: 422, detail: 'Not now', times: 1 });

  show(
    <InlinePlanForm
      customerId="1"
      initial={{ projectId: '1', jobSiteId: '1', startOn: '2031-05-12', requiresMaterials: false }}
      afterSave={afterSave}
      onCancel={vi.fn()}
    />,
  );
  await user.click(screen.getByRole('button', { name: 'Create Plan' }));
  refuse();
  expect(await screen.findAllByText(/Not now/)).not.toEqual([]);
  expect(demo.db.all('job-production-plans')).toHaveLength(countBefore);

  await user.click(screen.getByRole('button', { name: 'Create Plan' }));
  await waitFor(() => expect(afterSave).toHaveBeenCalledOnce());
  expect(demo.db.all('job-production-plans').at(-1)?.one('project')).toBeUndefined();
});
