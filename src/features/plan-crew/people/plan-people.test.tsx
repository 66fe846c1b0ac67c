import { addPlan } from '@demo/domains/plans/add-plan';
import { screen, waitFor } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { startPiece } from '@testing/start-piece';
import { expect, test } from 'vitest';
import { Inspectors } from './inspectors';
import { ProjectManager } from './project-manager';
import { teamMemberChoices } from './team-members';
import { TimeCardApprovers } from './time-card-approvers';

test('administrators are left out of a team, except the signed-in one', () => {
  const team = [
    [1, 'Ada', 'admin'],
    ['2', 'Bo', 'admin'],
    ['3', 'Cy', 'manager'],
  ] as const;

  expect(teamMemberChoices(team, '1').map(({ label }) => label)).toEqual(['Ada', 'Cy']);
  expect(teamMemberChoices(undefined, '1')).toEqual([]);
});

test('an inspector is offered once, and stays when the removal is refused', async () => {
  const { show, user, demo, store } = await startPiece();
  const [seeded] = demo.db.all('job-production-plan-inspectors');
  const planId = seeded?.text('job-production-plan-id') ?? '';
  const name = seeded?.one('user')?.text('name');
  const stored = () => demo.db.where('job-production-plan-inspectors', { 'job-production-plan-id': planId });

  show(<Inspectors plan={await store.find('job-production-plan', planId)} />);
  await screen.findByRole('button', { name: `Remove ${name}` });

  await user.click(screen.getByRole('combobox', { name: 'Add an inspector' }));
  const [other] = await screen.findAllByRole('option');
  expect(screen.queryByRole('option', { name })).toBeNull();
  expect(demo.requests.map(({ address }) => address)).toContainEqual(
    expect.stringMatching(/^\/v1\/developer-memberships\?.*filter\[organization]=\d/),
  );
  await user.click(other ?? document.body);
  await waitFor(() => expect(stored()).toHaveLength(2));

  demo.faults.add({ method: 'DELETE', status: 422, times: 1 });
  await user.click(screen.getByRole('button', { name: `Remove ${name}` }));
  await screen.findByText('There was a problem removing the inspector');

  await user.click(await screen.findByRole('button', { name: `Remove ${name}` }));
  await waitFor(() => expect(stored()).toHaveLength(1));
});

test("a member of the customer's team becomes a time card approver once, also if the response was lost, and can be removed", async () => {
  const { show, user, demo, store } = await startPiece();
  const [row] = demo.db.where('job-production-plans', { customer: 1 });
  const approvers = () =>
    demo.db
      .where('job-production-plan-time-card-approvers', { 'job-production-plan': row })
      .map((link) => link.one('user')?.text('name'));

  show(<TimeCardApprovers plan={await store.find('job-production-plan', row?.id ?? '')} />);
  demo.faults.add({ method: 'POST', path: 'time-card-approvers', drop: 'response', times: 1 });
  for (let time = 0; time < 2; time++) {
    await pickOption(user, 'Add an approver', 'Carl Brennan');
    await screen.findByRole('button', { name: 'Remove Carl Brennan' });
  }
  await waitFor(() => expect(approvers()).toEqual(['Carl Brennan']));

  await user.click(screen.getByRole('button', { name: 'Remove Carl Brennan' }));
  await waitFor(() => expect(approvers()).toEqual([]));
});

test('the manager of the latest other plan with the job number is offered, and set only on request', async () => {
  const { show, user, demo, store } = await startPiece();
  const addWith = (manager: number | null, day: number) =>
    addPlan(demo.db.get('job-sites', 1), {
      'job-number': 'X-77',
      'project-manager': manager,
      'created-at': demo.db.calendar.at(day, '06:00'),
    });
  addWith(2, -2);
  addWith(3, -1);
  const row = addWith(null, 0);

  show(<ProjectManager plan={await store.find('job-production-plan', row.id)} />);
  await screen.findByText(
    `${demo.db.get('users', 3).text('name')} managed the latest plan with this job number.`,
  );
  expect(row.one('project-manager')).toBeFalsy();

  await user.click(screen.getByRole('button', { name: 'Use Again' }));
  await waitFor(() => expect(row.one('project-manager')?.id).toBe('3'));
  expect(screen.queryByRole('button', { name: 'Use Again' })).toBeNull();
});
