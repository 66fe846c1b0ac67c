import { AppContext } from '@core/services/use-service';
import { INCIDENT_SHOW_INCLUDES } from '@records/incidents/incident';
import { render, screen, waitFor, within } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { startPiece } from '@testing/start-piece';
import { expect, test } from 'vitest';
import { RootCauseTree } from './root-cause-tree';

test('a cause gets a cause beneath it and an action item, and a refused triage is taken back', async () => {
  const { app, user, demo, store, networkIdle } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/management',
  });
  demo.db.add('safety-incidents', { id: 901, subject: 'Broker|1', broker: 1, 'created-by': 2 });
  const incident = await store.find('incident', '901', { include: INCIDENT_SHOW_INCLUDES });
  render(
    <AppContext value={app}>
      <RootCauseTree incident={incident} />
    </AppContext>,
  );

  await user.click(screen.getByRole('button', { name: 'Add Cause' }));
  await user.type(screen.getByRole('textbox', { name: 'Cause' }), 'Short taper{Enter}');
  const top = within(await screen.findByRole('listitem', { name: 'Short taper' }));

  demo.faults.add({ method: 'PATCH', status: 422, times: 1 });
  await user.click(top.getByRole('checkbox', { name: 'Triaged' }));
  await networkIdle();
  await waitFor(() => expect(incident.rootCauses[0]?.isTriaged).toBe(false));

  await user.click(top.getByRole('button', { name: 'Ask Why' }));
  await user.type(screen.getByRole('textbox', { name: 'Why did that happen?' }), '{Escape}');
  expect(screen.queryByRole('textbox', { name: 'Why did that happen?' })).toBeNull();

  await user.click(top.getByRole('button', { name: 'Ask Why' }));
  await user.type(screen.getByRole('textbox', { name: 'Why did that happen?' }), 'Too few cones{Enter}');
  const child = within(await top.findByRole('listitem', { name: 'Too few cones' }));

  await user.click(child.getByRole('button', { name: 'Actions for this cause' }));
  await user.click(await screen.findByRole('menuitem', { name: 'Add Action Item' }));
  await user.type(await screen.findByRole('textbox', { name: 'Title' }), 'Order cones{Enter}');

  await child.findByText('Order cones');
  await waitFor(() => expect(incident.actionItems.map(({ title }) => title)).toEqual(['Order cones']));
});

test('the cause of a breakdown can be entered although another machine has taken the place of the broken one', async () => {
  const { user, demo, store, show } = await startPiece();
  const plan = demo.db.all('job-production-plans')[0];
  const [broken] = demo.db.all('equipments');
  for (const requirement of plan?.many('equipment-requirements') ?? []) requirement.remove();
  demo.db.add('production-incidents', {
    id: 901,
    subject: 'Broker|1',
    broker: 1,
    'job-production-plan': plan,
    equipment: broken,
  });
  const incident = await store.find('incident', '901', { include: INCIDENT_SHOW_INCLUDES });
  show(<RootCauseTree incident={incident} />);

  await user.click(screen.getByRole('button', { name: 'Add Cause' }));
  await user.type(screen.getByRole('textbox', { name: 'Cause' }), 'Worn belt{Enter}');
  await screen.findByRole('listitem', { name: 'Worn belt' });
});

test('a reason that is being typed is still there after its cause was corrected', async () => {
  const { user, demo, store, show } = await startPiece();
  const incident = demo.db.add('safety-incidents', { id: 901, subject: 'Broker|1', broker: 1 });
  demo.db.add('root-causes', { incident, title: 'Short taper' });
  show(<RootCauseTree incident={await store.find('incident', '901', { include: INCIDENT_SHOW_INCLUDES })} />);

  await user.click(await screen.findByRole('button', { name: 'Ask Why' }));
  await user.type(screen.getByRole('textbox', { name: 'Why did that happen?' }), 'The cones came late');
  await user.click(screen.getByRole('button', { name: 'Actions for this cause' }));
  await user.click(await screen.findByRole('menuitem', { name: 'Edit' }));
  await user.type(screen.getByRole('textbox', { name: 'Cause' }), ' at the ramp{Enter}');

  await screen.findByRole('listitem', { name: 'Short taper at the ramp' });
  expect(screen.getByRole('textbox', { name: 'Why did that happen?' })).toHaveValue('The cones came late');
});
