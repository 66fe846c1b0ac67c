import type { DemoUser } from '@demo/demo-users';
import { livePlanOf } from '@demo/domains/truck-movements/live-plan';
import { screen, waitFor, within } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { pickOption } from '@testing/pick-option';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

async function openIncident(subject: string, as: DemoUser = 'admin', type = 'safety') {
  const app = await startApp({ as, at: '/browse/branches/1' });
  const incident = app.demo.db.add(`${type}-incidents`, {
    subject,
    broker: 1,
    status: 'open',
    ...(type === 'safety' && { kind: 'near_miss', natures: ['personal'] }),
    'start-at': app.demo.db.calendar.at(0, '08:00'),
  });
  app.demo.db.add('incident-tags', { name: 'Blind spot', slug: 'blind-spot' });
  await app.visit(`/browse/incidents/${incident.id}`);
  await screen.findByRole('link', { name: 'Edit' });

  return { ...app, incident };
}

test('a link with only the id leads to the page, where status and tags are saved at once', async () => {
  const { user, demo, router, incident } = await openIncident('Broker|1');
  await waitFor(() =>
    expect(router.current?.name).toMatch(/^browse.branches.show.management.incidents.show/),
  );
  await screen.findByText('No action items');

  const refuse = (method: string, path: string, detail: string) =>
    demo.faults.add({ method, path, detail, status: 422, times: 1 });
  refuse('PATCH', `/v1/safety-incidents/${incident.id}`, 'Under review');
  await pickOption(user, 'Status', 'Closed');
  await screen.findByText(/Under review/);
  expect(screen.getByRole('combobox', { name: /Status/ }).textContent).toContain('Open');

  refuse('POST', '/v1/incident-tag-incidents', 'Not this tag');
  await pickOption(user, 'Add a tag', 'Blind spot');
  await screen.findByText(/Not this tag/);
  expect(screen.queryByRole('button', { name: 'Remove Blind spot' })).toBeNull();

  await pickOption(user, 'Status', 'Closed');
  await screen.findByText('Incident status changed to closed');
  await within(await screen.findByRole('list', { name: 'Status Change History' })).findByText(/^by .* at /);

  await pickOption(user, 'Add a tag', 'Blind spot');
  await user.click(await screen.findByRole('button', { name: 'Remove Blind spot' }));
  await waitFor(() => expect(screen.queryByRole('list', { name: 'Tags' })).toBeNull());
  expect(incident.many('incident-tag-incidents')).toEqual([]);
});

test.each(['administrative', 'efficiency', 'liability', 'production'])(
  'the page of an incident of the type "%s" has its history and its subscribers',
  async (type) => {
    const { demo, networkIdle } = await openIncident('Broker|1', 'planner', type);
    await networkIdle();

    expect(screen.queryByText(/could not be loaded/)).toBeNull();
    expect(demo.requests.filter(({ status }) => status === 400)).toEqual([]);
  },
);

test('a trucker’s incident shows at its own address, and abandoning it and saving its form leave each other alone', async () => {
  const { user, demo, incident } = await openIncident('Trucker|1', 'planner');
  expect(screen.getByText('About').nextSibling).toHaveTextContent('Maldonado Trucking');

  await user.click(screen.getByRole('link', { name: 'Edit' }));
  const type = async (text: string) =>
    user.type(await screen.findByRole('textbox', { name: 'What happened' }), text);
  const abandon = async () => {
    await user.click(await screen.findByRole('button', { name: 'Abandon Incident' }));
    await user.click(await screen.findByRole('button', { name: 'Abandon' }));
  };

  await type('A chute fell');
  demo.faults.add({
    method: 'PATCH',
    path: `/v1/safety-incidents/${incident.id}`,
    status: 422,
    detail: 'Too late',
    times: 1,
  });
  await abandon();
  await screen.findByText(/Too late/);

  await user.click(screen.getByRole('button', { name: 'Save' }));
  await user.click(await screen.findByRole('link', { name: 'Edit' }));
  expect([incident.text('status'), incident.text('description')]).toEqual(['open', 'A chute fell']);

  await type(' and');
  await abandon();
  await waitFor(() => expect(incident.text('status')).toBe('abandoned'));
  expect(incident.text('description')).toBe('A chute fell');
});

test('an edit reaches the chosen copies of an incident, but for one that refuses it and one that a colleague has just changed', async () => {
  const { user, demo, app, clock, visit, incident } = await openIncident('MaterialSite|1');
  const copies = [1, 2, 3].map((plan) =>
    demo.db.add('safety-incidents', {
      subject: `JobProductionPlan|${plan}`,
      'job-production-plan': plan,
      broker: 1,
      parent: incident,
      kind: 'near_miss',
      description: plan === 2 ? 'A chute fell' : `Copy ${plan}`,
    }),
  );
  await visit(`/browse/incidents/${incident.id}/edit`);

  await user.type(await screen.findByRole('textbox', { name: 'What happened' }), 'A chute fell');
  await user.click(await screen.findByRole('combobox', { name: 'Change along with it' }));
  for (const copy of copies)
    await user.click(await screen.findByRole('option', { name: new RegExp(`#${copy.id}`) }));

  await user.keyboard('{Escape}');
  // A colleague has already given this copy the new description.
  copies[1]?.set({ description: 'Copy 2' });
  clock.advance(60_000);

  const path = `/v1/safety-incidents/${copies[0]?.id}`;
  demo.faults.add({ method: 'PATCH', path, status: 422, detail: 'This copy is closed', times: 1 });
  await user.click(screen.getByRole('button', { name: 'Save' }));

  await screen.findByRole('link', { name: 'Edit' });
  expect(flashTexts(app)).toEqual([
    'This copy is closed',
    expect.stringContaining('It now reads:\n“Copy 2”'),
  ]);
  expect([incident, ...copies].map((row) => row.text('description'))).toEqual([
    'A chute fell',
    'Copy 1',
    'Copy 2',
    'A chute fell',
  ]);
});

test('a site’s incident is copied to each plan of the day once, also if a colleague has made some of the copies', async () => {
  const { user, demo, incident } = await openIncident('MaterialSite|1', 'planner', 'production');
  const { db } = demo;
  const [copied, other] = db
    .where('job-production-plans', { 'start-on': db.calendar.today })
    .filter((plan) =>
      plan.many('job-production-plan-material-types').some((each) => each.one('material-site')?.id === '1'),
    );
  db.add('production-incidents', { subject: copied, parent: incident, broker: 1, status: 'open' });

  await user.click(await screen.findByRole('button', { name: 'Copy to Plans' }));
  const dialog = within(await screen.findByRole('dialog'));
  await user.click(dialog.getByRole('combobox'));
  await user.click(await screen.findByRole('option', { name: new RegExp(other?.text('job-name') ?? '') }));
  expect(screen.queryByRole('option', { name: new RegExp(copied?.text('job-name') ?? '') })).toBeNull();

  await user.keyboard('{Escape}');
  await user.click(dialog.getByRole('button', { name: 'Create Child Incidents' }));
  await waitFor(() =>
    expect(db.where('incidents', { parent: incident }).map((child) => child.one('subject'))).toEqual([
      copied,
      other,
    ]),
  );
});

test('what fails at a plant at 2 AM can be copied to last night’s plan, but not to one of yesterday’s day', async () => {
  const { user } = await startApp({
    as: 'planner',
    at: '/browse/incidents/901',
    prepare({ db }) {
      const values = { subject: 'MaterialSite|1', broker: 1, status: 'open' };
      db.add('production-incidents', { id: 901, ...values, 'start-at': db.calendar.at(0, '02:00') });

      for (const [name, time] of Object.entries({ 'Night Milling': '20:00', 'Day Milling': '07:00' })) {
        const plan = db.add('job-production-plans', {
          'job-name': name,
          customer: 1,
          status: 'approved',
          'start-on': db.calendar.day(-1),
          'start-time': time,
        });
        db.add('job-production-plan-material-sites', { 'job-production-plan': plan, 'material-site': 1 });
      }
    },
  });

  await user.click(await screen.findByRole('button', { name: 'Copy to Plans' }));
  await user.click(within(await screen.findByRole('dialog')).getByRole('combobox'));
  expect(await screen.findByRole('option', { name: /Night Milling/ })).toHaveTextContent(/8:00 PM/);
  expect(screen.queryByRole('option', { name: /Day Milling/ })).toBeNull();
});

test('an incident that the server splits by its shift opens at its first part', async () => {
  const plan = '/browse/branches/1/customers/1/job-production-plans/1';
  const { user, demo, router } = await startApp({ at: `${plan}/incidents/new?incidentType=safety` });
  const refer = (type: string, id: string) => ({ type, id });

  demo.faults.add({
    method: 'POST',
    path: '/v1/safety-incidents',
    status: 201,
    body: JSON.stringify({
      data: {
        ...refer('safety-incidents', '901'),
        relationships: {
          subject: { data: refer('tender-job-schedule-shifts', '1') },
          children: { data: [refer('safety-incidents', '902'), refer('safety-incidents', '903')] },
        },
      },
    }),
  });
  await user.click(await screen.findByRole('button', { name: 'Create' }));
  await waitFor(() => expect(router.current?.address).toBe(`${plan}/incidents/902`));
});

test('the page of a plan’s incident opens the live day, with its trucks and its tickets', async () => {
  const { user, demo, visit } = await startApp({ as: 'customer', at: '/browse' });
  const plan = livePlanOf(demo.db);
  const incident = demo.db.add('production-incidents', {
    subject: plan,
    'job-production-plan': plan,
    broker: 1,
  });

  await visit(`/browse/incidents/${incident.id}`);
  await user.click(await screen.findByRole('button', { name: 'Show Production' }));
  await screen.findByText('Truck Supply and Demand');
  await screen.findByRole('table', { name: 'Tickets' });
});

test('the approver’s comment shows with the incident, whose type is corrected by recording it anew', async () => {
  const { user, demo, router } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/incident-requests/1',
  });
  await user.click(await screen.findByRole('button', { name: 'Approve' }));
  const decision = within(await screen.findByRole('dialog'));
  await user.type(decision.getByRole('textbox'), 'Ask for the loader’s papers');
  await user.click(screen.getByRole('button', { name: 'Approve Request' }));
  await screen.findByText('Ask for the loader’s papers');

  await user.click(await screen.findByRole('link', { name: /^Incident #/ }));
  await screen.findByRole('heading', { name: 'Comments on the Request' });
  const wrong = demo.db.get('incident-requests', 1).one('incident');
  demo.db.add('file-attachments', { 'file-name': 'loader.jpg', 'attached-to': wrong });

  await user.click(screen.getByRole('button', { name: 'More actions' }));
  await user.click(await screen.findByRole('menuitem', { name: 'Correct the Type' }));
  await pickOption(user, 'Type', 'Safety');
  await user.click(await screen.findByRole('button', { name: 'Create' }));

  await waitFor(() => expect(wrong?.text('status')).toBe('abandoned'));
  const corrected = demo.db.all('safety-incidents').at(-1);
  expect([corrected?.text('description'), corrected?.one('subject')]).toEqual([
    wrong?.text('description'),
    wrong?.one('subject'),
  ]);
  await waitFor(() => expect(router.current?.path).toContain(`/incidents/${corrected?.id}`));
});

test('an incident that is recorded under another type keeps its status, severity, machine, tags, causes and action items', async () => {
  const { user, demo } = await startApp({
    as: 'planner',
    at: '/browse/incidents/901',
    prepare({ db }) {
      const values = { broker: 1, subject: 'Customer|1', 'start-at': db.calendar.at(0, '08:00') };
      const incident = db.add('safety-incidents', {
        id: 901,
        status: 'closed',
        severity: 'high',
        natures: ['property'],
        equipment: 1,
        ...values,
      });
      const tag = db.add('incident-tags', { name: 'Blind spot', slug: 'blind-spot' });
      db.add('incident-tag-incidents', { incident, 'incident-tag': tag });
      const cause = db.add('root-causes', { incident, title: 'Hit a pole' });
      const deeper = db.add('root-causes', { incident, title: 'No spotter', 'root-cause': cause });
      db.add('action-items', {
        id: 902,
        title: 'Train spotters',
        source: incident,
        incident,
        'root-cause': deeper,
        'responsible-organization': 'Broker|1',
      });
    },
  });

  await user.click(await screen.findByRole('button', { name: 'More actions' }));
  await user.click(await screen.findByRole('menuitem', { name: 'Correct the Type' }));
  // The user first chooses a wrong type, which has neither a severity nor a machine. Both must survive that.
  await pickOption(user, 'Type', 'Production');
  await pickOption(user, 'Type', 'Liability');
  await user.click(await screen.findByRole('button', { name: 'Create' }));

  await waitFor(() => expect(demo.db.get('safety-incidents', 901).text('status')).toBe('abandoned'));
  const corrected = demo.db.all('liability-incidents').at(-1);
  expect([corrected?.text('severity'), corrected?.get('natures')]).toEqual(['high', ['property']]);
  expect([corrected?.text('status'), corrected?.one('equipment')?.id]).toEqual(['closed', '1']);
  await waitFor(() => expect(corrected?.one('incident-tags')?.text('name')).toBe('Blind spot'));

  const item = demo.db.get('action-items', 902);
  await waitFor(() => expect(item.one('incident')?.id).toBe(corrected?.id));
  expect([item.one('root-cause.incident')?.id, item.one('root-cause.root-cause')?.text('title')]).toEqual([
    corrected?.id,
    'Hit a pole',
  ]);
  await screen.findByRole('listitem', { name: 'No spotter' });
  expect(await screen.findAllByText('Train spotters')).toHaveLength(2);
  expect(screen.queryByText('View Incident')).toBeNull();
});

test('whoever corrects a type hears of the former incident if it could not be abandoned', async () => {
  const { user, demo } = await startApp({
    as: 'planner',
    at: '/browse/incidents/901',
    prepare: ({ db }) =>
      db.add('safety-incidents', {
        id: 901,
        broker: 1,
        subject: 'Customer|1',
        'start-at': db.calendar.at(0, '08:00'),
      }),
  });
  demo.faults.add({ method: 'PATCH', path: '/v1/safety-incidents/901', status: 422, detail: 'Locked' });

  await user.click(await screen.findByRole('button', { name: 'More actions' }));
  await user.click(await screen.findByRole('menuitem', { name: 'Correct the Type' }));
  await pickOption(user, 'Type', 'Production');
  await user.click(await screen.findByRole('button', { name: 'Create' }));

  await screen.findByText(/^Incident #901 is still open/);
});

test.each([true, false])(
  'whether a participant can be reached is for the branch to restrict: %s',
  async (isRestricted) => {
    const { demo, visit } = await startApp({
      as: 'customer',
      at: '/browse/branches/1/customers/1',
      prepare({ db }) {
        db.where('broker-settings', { broker: 1 })[0]?.set({
          'restrict-contact-info-visibility': isRestricted,
        });
        for (const each of db.all('customer-memberships')) each.set({ kind: 'operations' });
      },
    });
    const incident = demo.db.add('safety-incidents', {
      subject: 'Customer|1',
      customer: 1,
      status: 'open',
      kind: 'near_miss',
      'start-at': demo.db.calendar.at(0, '08:00'),
    });
    demo.db.add('incident-participants', {
      incident,
      name: 'Ada Witness',
      'email-address': 'ada@example.com',
    });

    await visit(`/browse/branches/1/customers/1/management/incidents/${incident.id}`);
    await screen.findByText('Ada Witness');
    expect(screen.queryAllByText('ada@example.com')).toHaveLength(isRestricted ? 0 : 1);
  },
);
