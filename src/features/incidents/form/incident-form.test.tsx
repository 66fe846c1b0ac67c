import { addPlan } from '@demo/domains/plans/add-plan';
import { addWorkingShift } from '@demo/domains/shifts/add-working-shift';
import { addHours, startOfMinute } from '@lib/dates/instant';
import { Clock } from '@platform/clock/clock';
import { act, screen, waitFor } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { pickOption } from '@testing/pick-option';
import { startPiece } from '@testing/start-piece';
import { expect, test, vi } from 'vitest';
import { IncidentForm } from './incident-form';
import type { IncidentSubject } from './incident-form-host';
import { NewIncidentForm } from './new-incident-form';

async function start() {
  const piece = await startPiece({ as: 'planner' });
  const afterSave = vi.fn<() => void>();

  return {
    ...piece,
    afterSave,
    plan: await piece.store.find('job-production-plan', '1'),
    open: (subject: IncidentSubject, type: string, dialogTitle?: string) =>
      piece.show(<NewIncidentForm {...{ subject, type, afterSave, dialogTitle }} onCancel={() => {}} />),
    unsaved: () => piece.store.peekAll('incident').filter(({ isNew }) => isNew),
    newest: () => piece.demo.db.all('incidents').find((row) => row.text('description') === 'Cones blew over'),
  };
}

const description = () => screen.findByRole('textbox', { name: 'What happened' });
const button = (name: string) => screen.getByRole('button', { name });

test('changing the type keeps what was typed, and leaving drops no incident that was saved', async () => {
  const { user, plan, open, unsaved, newest, afterSave, store } = await start();
  const view = open(plan, 'production-incident');

  await user.type(await description(), 'Cones blew over');
  await pickOption(user, 'Type', 'Safety');
  await pickOption(user, 'Severity', 'High');
  await user.type(screen.getByRole('textbox', { name: 'Material lost' }), '12.5');
  expect(unsaved()).toHaveLength(1);

  await user.click(button('Create'));
  await waitFor(() => expect(afterSave).toHaveBeenCalled());
  view.unmount();

  expect(newest()?.is('safety-incidents')).toBe(true);
  expect([newest()?.text('severity'), newest()?.one('job-production-plan')?.id]).toEqual(['high', '1']);
  expect(newest()?.number('net-impact-tons')).toBe(12.5);
  expect(store.peekAll('safety-incident').map(({ isDeleted }) => isDeleted)).toEqual([false]);
});

test('an incident recorded under another type keeps its headline, and the time and money that it cost', async () => {
  const { user, demo, store, show } = await start();
  const { id } = demo.db.add('production-incidents', {
    subject: 'JobProductionPlan|1',
    headline: 'Paver hit a pole',
    'start-at': demo.db.calendar.at(0, '08:00'),
    'net-impact-minutes': 90,
    'net-impact-dollars': 1200,
  });
  const replaced = await store.find('incident', id, { include: 'subject' });
  const subject = replaced.subject as IncidentSubject;
  const afterSave = vi.fn<() => void>();
  show(<NewIncidentForm {...{ subject, replaced, afterSave }} onCancel={() => {}} />);

  await pickOption(user, 'Type', 'Safety');
  await pickOption(user, 'Type', 'Liability');
  await user.click(button('Create'));
  await waitFor(() => expect(afterSave).toHaveBeenCalled());

  const corrected = demo.db.all('liability-incidents').at(-1);
  expect(corrected?.text('headline')).toBe('Paver hit a pole');
  expect(corrected?.number('net-impact-minutes')).toBe(90);
  expect(corrected?.number('net-impact-dollars')).toBe(1200);
});

test('an incident shows its severity, and can be saved, while the choices cannot be loaded', async () => {
  const { user, demo, store, show } = await start();
  const row = demo.db.add('safety-incidents', {
    subject: 'JobProductionPlan|1',
    broker: 1,
    severity: 'high',
    'start-at': demo.db.calendar.at(0, '08:00'),
  });
  const incident = await store.find('incident', row.id);
  demo.faults.add({ path: /\/v1\/incidents\?.*filter\[id\]=-1/, status: 500 });
  show(<IncidentForm incident={incident} afterSave={() => {}} onCancel={() => {}} />);

  await screen.findAllByText(/Could not load the choices/);
  expect(screen.getByRole('combobox', { name: 'Severity' }).textContent).toContain('High');

  await user.type(await description(), 'Cones blew over');
  await user.click(button('Save'));
  await waitFor(() => expect(row.text('description')).toBe('Cones blew over'));
});

async function editBreakdown(endTime?: string) {
  const piece = await start();
  const { demo, store, show } = piece;
  for (const requirement of demo.db.get('job-production-plans', 1).many('equipment-requirements'))
    requirement.remove();
  const row = demo.db.add('production-incidents', {
    subject: 'JobProductionPlan|1',
    'job-production-plan': 1,
    kind: 'equipment',
    equipment: demo.db.all('equipments')[0],
    'start-at': demo.db.calendar.at(0, '08:00'),
    'end-at': endTime && demo.db.calendar.at(0, endTime),
  });
  const incident = await store.find('incident', row.id, { include: 'equipment' });
  show(<IncidentForm incident={incident} afterSave={() => {}} onCancel={() => {}} />);

  return { ...piece, row, incident };
}

test('a breakdown can be completed after the broken machine has left the plan', async () => {
  const { user, row } = await editBreakdown();

  await user.type(await description(), 'Worn belt');
  await user.click(button('Save'));
  await waitFor(() => expect(row.text('description')).toBe('Worn belt'));
  expect(row.one('equipment')).toBeDefined();
});

test('an incident whose kind is corrected is no longer about a machine', async () => {
  const { user, row } = await editBreakdown();

  await pickOption(user, 'Kind', 'Plant');
  await user.click(button('Save'));
  await waitFor(() => expect(row.text('kind')).toBe('plant'));
  expect(row.one('equipment')).toBeUndefined();
});

test('a breakdown keeps its machine while the form has a mistake, so that the user can go back to its kind', async () => {
  const { user, incident } = await editBreakdown('07:00');

  await pickOption(user, 'Kind', 'Plant');
  await user.click(button('Save'));
  await screen.findByText('Must not be before the start');
  await pickOption(user, 'Kind', 'Equipment');
  expect(incident.equipmentId).toBeTruthy();
});

test('two machines of one name are told apart by their owners', async () => {
  const { user, demo, store, show } = await start();
  for (const organization of ['Customer|1', 'Customer|2'])
    demo.db.add('equipments', { nickname: 'Loader 12', organization, 'is-active': true });
  const { id } = demo.db.add('safety-incidents', { subject: 'Broker|1', broker: 1, natures: ['property'] });
  const incident = await store.find('incident', id);
  show(<IncidentForm incident={incident} afterSave={() => {}} onCancel={() => {}} />);

  await user.click(await screen.findByRole('combobox', { name: 'Equipment' }));
  for (const customer of [1, 2])
    await screen.findByRole('option', {
      name: new RegExp(`Loader 12.*${demo.db.get('customers', customer).text('company-name')}`),
    });
});

test('a slow line shows at once that the form is on its way', async () => {
  const { demo, plan, open } = await start();
  const release = demo.faults.hold({ path: /\/v1\/incidents\?.*filter\[id\]=-1/ });
  open(plan, 'production-incident', 'Report Incident');
  await screen.findByRole('dialog', { name: 'Report Incident' });

  release();
  await description();
});

test('what is recorded days later keeps the day of its plan, whatever time is typed', async () => {
  const { user, demo, store, open, newest, afterSave } = await start();
  const day = demo.db.calendar.day(-3);
  const row = addPlan(demo.db.get('job-sites', 1), { 'start-on': day, 'start-time': '07:00' });
  open(await store.find('job-production-plan', row.id), 'production-incident');

  await user.type(await description(), 'Cones blew over');
  await user.clear(screen.getByLabelText('Start: time'));
  await user.keyboard('1:30{Tab}');
  await user.type(screen.getByLabelText('End: time'), '2:45{Tab}');
  await user.click(button('Create'));
  await waitFor(() => expect(afterSave).toHaveBeenCalled());

  expect(['start-at', 'end-at'].map((name) => newest()?.text(name))).toEqual(
    ['13:30', '14:45'].map((time) => demo.db.calendar.at(day, time)),
  );
});

test('what happens in the night of a plan that has a start only at the job site is recorded in that night', async () => {
  const { user, demo, store, open, newest, afterSave } = await start();
  const day = demo.db.calendar.day(-3);
  const row = addPlan(demo.db.get('job-sites', 1), {
    'start-on': day,
    'start-time': null,
    'explicit-job-site-start-time': '19:00',
  });
  open(await store.find('job-production-plan', row.id), 'production-incident');

  await user.type(await description(), 'Cones blew over');
  await user.clear(screen.getByLabelText('Start: time'));
  await user.keyboard('1:30{Tab}');
  await user.click(button('Create'));
  await waitFor(() => expect(afterSave).toHaveBeenCalled());

  expect(newest()?.text('start-at')).toBe(demo.db.calendar.at(demo.db.calendar.day(-2), '01:30'));
});

test.each([
  ['20:00', '23:30', '1', '01:00', 1],
  ['07:00', '19:00', '1', '13:00', 0],
])(
  'at work from %s, an incident from %s that is corrected to "%s" began at %s',
  async (startTime, from, typed, meant, daysOn) => {
    const { user, demo, store, show } = await start();
    const { calendar } = demo.db;
    const plan = addPlan(demo.db.get('job-sites', 1), {
      'start-on': calendar.day(-3),
      'start-time': startTime,
    });
    const row = demo.db.add('production-incidents', {
      subject: plan,
      'job-production-plan': plan,
      'start-at': calendar.at(-3, from),
    });
    const incident = await store.find('incident', row.id, { include: 'job-production-plan' });
    const afterSave = vi.fn<() => void>();
    show(<IncidentForm incident={incident} afterSave={afterSave} onCancel={() => {}} />);

    await user.clear(screen.getByLabelText('Start: time'));
    await user.keyboard(`${typed}{Enter}`);
    await waitFor(() => expect(afterSave).toHaveBeenCalled());
    expect(row.text('start-at')).toBe(calendar.at(-3 + daysOn, meant));
  },
);

test('an incident of a shift is recorded by the clock at its job, although the branch has another', async () => {
  const { user, demo, store, open, newest, afterSave } = await start();
  const { plan, shift } = addWorkingShift(demo.db, demo.db.calendar.at(0, '07:00'));
  plan.set({ 'time-zone-id': 'America/Denver' });
  open(await store.find('tender-job-schedule-shift', shift.id), 'production-incident');

  await user.type(await description(), 'Cones blew over');
  await user.clear(screen.getByLabelText('Start: time'));
  await user.keyboard('8:15{Tab}');
  await user.click(button('Create'));
  await waitFor(() => expect(afterSave).toHaveBeenCalled());

  expect(newest()?.text('start-at')).toBe(demo.db.calendar.at(0, '09:15'));
});

test('no truck was down once the shift has been taken out again', async () => {
  const { user, store, plan, open, newest, afterSave } = await start();
  open(plan, 'production-incident');
  await user.type(await description(), 'Cones blew over');
  const incident = store.peekAll('production-incident').find(({ isNew }) => isNew);

  const chooseShift = (id: string | null) =>
    act(() => {
      if (incident) incident.tenderJobScheduleShiftId = id;
    });

  chooseShift('1');
  await user.click(await screen.findByRole('checkbox', { name: 'The truck was down' }));
  chooseShift(null);
  await user.click(button('Create'));
  await waitFor(() => expect(afterSave).toHaveBeenCalled());

  expect(newest()?.flag('is-down-time')).toBe(false);
});

test('a liability form waits for the server’s types, and leaves no record behind', async () => {
  const { demo, plan, open, unsaved } = await start();
  const release = demo.faults.hold({ path: '/v1/incidents' });
  const view = open(plan, 'liability-incident');

  release();
  await description();
  expect(unsaved().map(({ modelName }) => modelName)).toEqual(['liability-incident']);

  view.unmount();
  await waitFor(() => expect(unsaved()).toEqual([]));
});

test.each([
  ['06:30', '2025-06-02T11:30:00.000Z'],
  [null, '2025-06-02T05:00:00.000Z'],
])('an incident of a plan that starts at %s starts at %s', async (startTime, expected) => {
  const { plan, open, unsaved } = await start();
  Object.assign(plan, { startOn: '2025-06-02', startTime, timeZoneId: 'America/Chicago' });
  open(plan, 'safety-incident');
  await description();

  expect(unsaved()[0]?.startAt?.toISOString()).toBe(expected);
});

test.each([
  [53, 48],
  // The clocks have changed since the shift.
  [96 * 24 - 0.5, 96 * 24 - 1],
])('an incident of a shift %s hours ago starts on its day, at this time of day', async (shiftAge, age) => {
  const { app, store, open, unsaved } = await start();
  const now = startOfMinute(app.use(Clock).now());
  const shift = await store.find('tender-job-schedule-shift', '1');
  store.push({
    data: {
      type: 'tender-job-schedule-shifts',
      id: '1',
      attributes: { 'start-at': addHours(now, -shiftAge).toISOString() },
    },
  });
  open(shift, 'production-incident');
  await description();

  expect(unsaved()[0]?.startAt).toEqual(addHours(now, -age));
});

test('a dialog says that the incident is saved, and why a file of it was refused', async () => {
  const { app, user, demo, plan, open, newest, afterSave } = await start();
  open(plan, 'safety-incident', 'Report Incident');
  await user.type(await description(), 'Cones blew over');

  demo.faults.add({ method: 'POST', path: '/v1/file-attachments', status: 422, detail: 'It is too large' });
  await user.upload(
    document.querySelector('input[type=file]') as HTMLElement,
    new File(['x'], 'cones.png', { type: 'image/png' }),
  );
  await user.click(button('Create'));
  await waitFor(() => expect(afterSave).toHaveBeenCalled());

  expect(flashTexts(app)).toEqual([
    "File couldn't be uploaded for incident: It is too large",
    `Incident #${newest()?.id} saved`,
  ]);
});
