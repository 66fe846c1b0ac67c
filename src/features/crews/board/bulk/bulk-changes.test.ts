import { AppContext } from '@core/services/use-service';
import { spawn } from '@core/tasks/spawn';
import { Store } from '@data/store/store';
import { addMove } from '@demo/domains/equipment-moves/add-trip';
import { addPlan } from '@demo/domains/plans/add-plan';
import { zoneOf } from '@demo/domains/plans/plan-times';
import { CREW_PLAN } from '@features/crews/crew-plans/crew-plan-filters';
import { formatInZone } from '@lib/dates/format-in-zone';
import { render, screen as page, waitFor } from '@testing-library/react';
import { userEvent } from '@testing-library/user-event';
import { pickOption } from '@testing/pick-option';
import { FRIDAY, startCrewBoard, THURSDAY } from '@testing/start-crew-board';
import { startPiece } from '@testing/start-piece';
import { DENVER } from '@testing/zones';
import { createElement } from 'react';
import { assert, expect, test, vi } from 'vitest';
import { CrewBoardContext } from '../board-context';
import { AssignResourceForm } from './assign-resource-form';
import { BulkAssignment } from './bulk-assignment';
import { ATTRIBUTES, RELATIONSHIPS } from './bulk-attributes';
import { SetAttributeForm } from './set-attribute-form';
import { StatusChange } from './status-change';
import { UnassignResourceForm } from './unassign-resource-form';

test.each([
  // The plans start at 7 AM in Chicago, at 7 PM (only at the job site), at 7 AM in Denver, and a minute after midnight.
  ['04:00', '02:00', ['Thu 04:00', 'Fri 04:00', 'Thu 04:00', 'Thu 04:00'], 'after'],
  ['01:00', '05:00', ['Thu 01:00', 'Fri 01:00', 'Thu 01:00', 'Thu 01:00'], 'after'],
  ['18:00', '04:00', ['Thu 18:00', 'Thu 18:00', 'Thu 18:00', 'Wed 18:00'], 'before'],
])(
  'a crew that is to come at %s does so for the shift of each plan',
  async (startTime, endTime, expected, otherDay) => {
    const { app, board, start, bob, planRow, planOn, rowOf, planOf } = await startCrewBoard();
    const rows = [
      planRow,
      planOn(THURSDAY, { 'start-time': null, 'explicit-job-site-start-time': '19:00' }),
      planOn(THURSDAY, { 'time-zone-id': DENVER }),
      planOn(THURSDAY, { 'start-time': '00:01' }),
    ];
    await start();

    const form = new BulkAssignment(app, { board, plans: rows.map(planOf) });
    form.resource = rowOf(bob);
    form.isValidatingOverlapping = false;
    Object.assign(form, { startTime, endTime });
    expect(form.timeHints.start).toBe(
      `In CDT or MDT, as it is at each plan. For 1 plan, that is the day ${otherDay}.`,
    );
    for (const plan of form.plansToChange) await spawn(form, () => form.assign(plan));

    const times = rows.map((row) => {
      const own = row.many('labor-requirements').find((each) => each.one('resource') === bob);
      expect(formatInZone(own?.text('end-at'), 'HH:mm', zoneOf(row))).toBe(endTime);
      return formatInZone(own?.text('start-at'), 'ddd HH:mm', zoneOf(row));
    });
    expect(times).toEqual(expected);
  },
);

test('two people with the same nickname are told apart by their numbers when one of them is replaced', async () => {
  const { app, board, start, ann, bob, hire, place, planRow, rowOf, planOf } = await startCrewBoard();
  ann.set({ 'external-laborer-id': 'L-7' });
  const namesake = hire('Ann');
  namesake.set({ 'external-laborer-id': 'L-8' });
  place(planRow, namesake);
  await start();

  const form = new BulkAssignment(app, { board, plans: [planOf(planRow)] });
  form.resource = rowOf(bob);
  expect(form.replaceable).toEqual([
    { value: ann.id, label: 'Ann | L-7' },
    { value: namesake.id, label: 'Ann | L-8' },
  ]);
});

test.each([
  ['07:00', '16:30'],
  ['19:00', '04:30'],
])('a crew that comes at %s and is to end at "4:30" ends at %s', async (startTime, endTime) => {
  const { app, board, start, bob, planRow, planOf } = await startCrewBoard({ 'start-time': startTime });
  await start();

  const user = userEvent.setup();
  const form = createElement(AssignResourceForm, { plans: [planOf(planRow)], onClose: vi.fn<() => void>() });
  render(createElement(AppContext, { value: app }, createElement(CrewBoardContext, { value: board }, form)));
  await pickOption(user, 'Laborer or equipment', /^Bob/);
  await user.type(await page.findByLabelText('End'), '4:30{Enter}');
  await user.click(page.getByRole('button', { name: 'Apply' }));

  await waitFor(() => {
    const own = planRow.many('labor-requirements').find((each) => each.one('resource') === bob);
    expect(formatInZone(own?.text('end-at'), 'HH:mm', zoneOf(planRow))).toBe(endTime);
  });
});

test.each([
  ['10:30', 'a new position', '19:00'],
  ['10:30', 'an open position', '19:00'],
  ['23:00', 'a new position', '07:00'],
  ['23:00', 'an open position', '07:00'],
])(
  'somebody who comes at %s to %s stays until %s, once the plan has been made longer',
  async (startTime, position, end) => {
    const { app, board, start, ann, bob, planRow, place, rowOf, planOf } = await startCrewBoard();
    place(planRow, ann);
    if (position === 'an open position') place(planRow, null);
    await start();

    const form = new BulkAssignment(app, { board, plans: [planOf(planRow)] });
    Object.assign(form, { resource: rowOf(bob), startTime });
    await spawn(form, () => form.assign(planOf(planRow)));
    for (const segment of planRow.many('job-production-plan-segments')) segment.remove();
    planRow.set({ 'goal-hours': 12 });
    const own = planRow.many('labor-requirements').find((each) => each.one('resource') === bob);
    expect(formatInZone(own?.text('end-at-effective'), 'HH:mm', zoneOf(planRow))).toBe(end);
  },
);

test('for a single plan, the form begins with the times and the overlap rule of its open position', async () => {
  const { app, board, start, bob, planRow, place, planOf } = await startCrewBoard();
  const open = place(planRow, null, {
    'start-at': '2031-06-05T11:00Z',
    'end-at': '2031-06-05T20:30Z',
    'is-validating-overlapping': false,
  });
  await start();

  const user = userEvent.setup();
  const form = createElement(AssignResourceForm, { plans: [planOf(planRow)], onClose: vi.fn<() => void>() });
  render(createElement(AppContext, { value: app }, createElement(CrewBoardContext, { value: board }, form)));
  await pickOption(user, 'Laborer or equipment', /^Bob/);
  await waitFor(() => expect(page.getByLabelText('Start')).toHaveValue('06:00'));
  expect(page.getByLabelText('End')).toHaveValue('03:30');

  await user.click(page.getByRole('button', { name: 'Apply' }));
  await waitFor(() => expect(open.one('resource')).toBe(bob));
  expect([open.text('start-at'), open.flag('is-validating-overlapping')]).toEqual([
    '2031-06-05T11:00Z',
    false,
  ]);
});

test('for a single plan, the form shows the end that follows from a typed start', async () => {
  const { app, board, start, bob, planRow, place, rowOf, planOf } = await startCrewBoard();
  const open = place(planRow, null);
  await start();

  const form = new BulkAssignment(app, { board, plans: [planOf(planRow)] });
  form.resource = rowOf(bob);
  const planEnd = formatInZone(open.text('end-at-effective'), 'HH:mm', zoneOf(planRow));
  await expect.poll(() => form.shownValues.endTime).toBe(planEnd);
  form.startTime = '10:30';
  expect(form.shownValues.endTime).toBe(planEnd);
  form.startTime = '23:00';
  expect(form.shownValues.endTime).toBe('07:00');
});

test('a machine that the branch lends can be assigned, too', async () => {
  const { app, db, board, start, planRow, planOf } = await startCrewBoard();
  const machine = db.add('equipments', {
    organization: 'Broker|1',
    nickname: 'Night Paver',
    'equipment-classification': 1,
  });
  await start();

  const user = userEvent.setup();
  const form = createElement(AssignResourceForm, { plans: [planOf(planRow)], onClose: vi.fn<() => void>() });
  render(createElement(AppContext, { value: app }, createElement(CrewBoardContext, { value: board }, form)));
  await user.click(await page.findByRole('combobox', { name: 'Laborer or equipment' }));
  await user.keyboard('Night');
  await user.click(await page.findByRole('option', { name: /^Night Paver/ }));
  await user.click(page.getByRole('button', { name: 'Apply' }));
  await waitFor(() => expect(planRow.many('equipment-requirements.resource')).toEqual([machine]));
});

test('a plan whose crew was switched off shows whoever is put on it', async () => {
  const { app, board, start, bob, planRow, rowOf, planOf } = await startCrewBoard({
    'is-managing-crew-requirements': false,
  });
  await start();

  const form = new BulkAssignment(app, { board, plans: [planOf(planRow)] });
  form.resource = rowOf(bob);
  await spawn(form, () => form.assign(planOf(planRow)));
  expect(planRow.flag('is-managing-crew-requirements')).toBe(true);
  expect(planRow.many('labor-requirements.resource')).toContain(bob);
});

test('a plan that is unticked keeps its crew, and each of the others says which position is filled', async () => {
  const { app, board, start, bob, planRow, place, planOn, planOf } = await startCrewBoard();
  const [open, unwanted] = ['Oak Lane', 'Ash Road'].map((name) => {
    const row = planOn(FRIDAY, { 'job-name': name });
    return place(row, null);
  });
  await start();

  const plans = [planRow, open?.one('job-production-plan'), unwanted?.one('job-production-plan')];
  const user = userEvent.setup();
  const form = createElement(AssignResourceForm, {
    plans: plans.flatMap((row) => (row ? planOf(row) : [])),
    onClose: vi.fn<() => void>(),
  });
  render(createElement(AppContext, { value: app }, createElement(CrewBoardContext, { value: board }, form)));
  await pickOption(user, 'Laborer or equipment', /^Bob/);
  const planBox = (name: RegExp) => page.getByRole('checkbox', { name });
  await waitFor(() => expect(planBox(/^Oak Lane/)).toHaveAccessibleDescription('The open position'));
  expect(planBox(/^Elm Court/)).toHaveAccessibleDescription('A new position');

  await user.click(planBox(/^Ash Road/));
  await user.click(planBox(/^Elm Court/));
  await user.click(page.getByRole('button', { name: 'Apply' }));
  await waitFor(() => expect(open?.one('resource')).toBe(bob));
  expect(bob.many('labor-requirements')).toEqual([open]);
});

test('the overlap rule of an open position also stays if the user applies before the form has loaded it', async () => {
  const { app, board, start, bob, planRow, place, rowOf, planOf } = await startCrewBoard();
  const open = place(planRow, null, { 'is-validating-overlapping': false });
  await start();

  const form = new BulkAssignment(app, { board, plans: [planOf(planRow)] });
  form.resource = rowOf(bob);
  await spawn(form, () => form.assign(planOf(planRow)));

  expect([open.one('resource'), open.flag('is-validating-overlapping')]).toEqual([bob, false]);
});

test('whoever holds a place is taken off it, also if they have left, and not for somebody whom a draft would put there', async () => {
  const { app, board, demo, start, ann, bob, planRow, requirement, rowOf, planOf, object } =
    await startCrewBoard();
  ann.set({ 'is-active': false });
  await start();
  await object().move.moveJobTask.perform(THURSDAY, rowOf(bob), true);

  const [user, onClose] = [userEvent.setup(), vi.fn<() => void>()];
  const form = createElement(UnassignResourceForm, { plans: [planOf(planRow)], onClose });
  render(createElement(AppContext, { value: app }, createElement(CrewBoardContext, { value: board }, form)));
  await user.click(await page.findByRole('combobox', { name: 'Laborer or equipment' }));
  const [offered, ...others] = await page.findAllByRole('option');
  assert(offered);
  expect([offered.textContent, others]).toEqual([expect.stringMatching(/^Ann/), []]);
  expect(requirement.one('resource')).toBe(ann);

  // The change is saved, although the board cannot be reloaded afterwards.
  await user.click(offered);
  demo.faults.add({ method: 'GET', path: '/v1/job-production-plans', status: 422, after: 1, times: 1 });
  await user.click(page.getByRole('button', { name: 'Apply' }));
  await waitFor(() => expect(onClose).toHaveBeenCalled());
  expect(requirement.one('resource')).toBeUndefined();
});

test('a color is set on the plans, and taken off them only when that is asked for', async () => {
  const { app, board, demo, start, planRow, planOf } = await startCrewBoard();
  await start();

  const [user, onClose] = [userEvent.setup(), vi.fn<() => void>()];
  const props = { title: 'Set', attributes: ATTRIBUTES, plans: [planOf(planRow)], onClose };
  const form = createElement(SetAttributeForm, props);
  render(createElement(AppContext, { value: app }, createElement(CrewBoardContext, { value: board }, form)));
  const apply = () => user.click(page.getByRole('button', { name: 'Apply' }));

  await pickOption(user, 'Set', 'Color');
  await pickOption(user, 'Color', 'Red');
  await apply();
  await waitFor(() => expect(onClose).toHaveBeenCalledTimes(1));
  const red = planOf(planRow).colorHex;
  expect(red).toMatch(/^#/);

  await pickOption(user, 'Set', 'Color');
  await apply();
  expect([planOf(planRow).colorHex, onClose.mock.calls.length]).toEqual([red, 1]);

  await user.click(page.getByRole('checkbox', { name: 'No color' }));
  await apply();
  await waitFor(() => expect(onClose).toHaveBeenCalledTimes(2));
  expect(planRow.get('color-hex')).toBeNull();

  // A colleague moves one of the refused plans. The next try leaves it out.
  demo.faults.add({
    method: 'PATCH',
    path: '/v1/job-production-plans',
    status: 422,
    detail: 'Locked',
    times: 1,
  });
  await apply();
  await page.findByText(/Locked/);
  planRow.set({ 'start-on': FRIDAY });
  await user.click(page.getByRole('button', { name: 'Try Again' }));
  await waitFor(() => expect(onClose).toHaveBeenCalledTimes(3));
});

test('after a refusal, another attribute is set on all of the plans', async () => {
  const { app, board, demo, start, planRow, planOn, planOf } = await startCrewBoard();
  const rows = [planRow, planOn(FRIDAY)];
  await start();

  const [user, onClose] = [userEvent.setup(), vi.fn<() => void>()];
  const props = { title: 'Set', attributes: ATTRIBUTES, plans: rows.map(planOf), onClose };
  const form = createElement(SetAttributeForm, props);
  render(createElement(AppContext, { value: app }, createElement(CrewBoardContext, { value: board }, form)));
  await pickOption(user, 'Set', 'Color');
  await pickOption(user, 'Color', 'Red');
  const path = '/v1/job-production-plans';
  demo.faults.add({ method: 'PATCH', path, status: 422, detail: 'Locked', times: 1 });
  await user.click(page.getByRole('button', { name: 'Apply' }));
  await page.findByText(/Locked/);

  await pickOption(user, 'Set', 'Job number');
  expect(page.queryByText(/Locked/)).toBeNull();
  await user.type(await page.findByRole('textbox', { name: 'Job number' }), '7781');
  await user.click(page.getByRole('button', { name: 'Apply' }));
  await waitFor(() => expect(onClose).toHaveBeenCalled());
  expect(rows.map((row) => row.get('job-number'))).toEqual(['7781', '7781']);
});

test('after a refusal, another person is taken off all of the plans', async () => {
  const { app, board, demo, start, ann, bob, planRow, planOn, place, planOf } = await startCrewBoard();
  const rows = [planRow, planOn(FRIDAY)];
  const places = rows.map((row) => place(row, bob));
  await start();

  const [user, onClose] = [userEvent.setup(), vi.fn<() => void>()];
  const form = createElement(UnassignResourceForm, { plans: rows.map(planOf), onClose });
  render(createElement(AppContext, { value: app }, createElement(CrewBoardContext, { value: board }, form)));
  await pickOption(user, 'Laborer or equipment', /^Ann/);
  const path = '/v1/labor-requirements';
  demo.faults.add({ method: 'PATCH', path, status: 422, detail: 'Locked', times: 1 });
  await user.click(page.getByRole('button', { name: 'Apply' }));
  await page.findByText(/Locked/);

  await pickOption(user, 'Laborer or equipment', /^Bob/);
  expect(page.queryByText(/Locked/)).toBeNull();
  await user.click(page.getByRole('button', { name: 'Apply' }));
  await waitFor(() => expect(onClose).toHaveBeenCalled());
  expect(places.map((each) => each.one('resource'))).toEqual([undefined, undefined]);
  expect(planRow.many('labor-requirements.resource')).toEqual([ann]);
});

test('whoever sets the start at the job site reads that the trucks keep their times, and which day it is', async () => {
  const { app, board, db, start, planRow, planOn, planOf } = await startCrewBoard({ 'start-time': '20:00' });
  db.add('job-schedule-shifts', { job: planRow.one('zombie-job'), 'start-at': planRow.get('start-at') });
  const rows = [planRow, planOn(FRIDAY)];
  await start();

  const props = { title: 'Set', attributes: ATTRIBUTES, plans: rows.map(planOf), onClose: () => {} };
  const form = createElement(SetAttributeForm, props);
  render(createElement(AppContext, { value: app }, createElement(CrewBoardContext, { value: board }, form)));
  const user = userEvent.setup();
  await pickOption(user, 'Set', 'Start time at the job site');
  await user.type(await page.findByRole('textbox', { name: 'Start time at the job site' }), '12:30 AM');
  await user.tab();
  await page.findByText(/^The trucks of 1 plan keep their times/);
  await page.findByText(/For 1 plan, that is the day after/);
});

test('a machine is brought an hour earlier if the start at the job site is set an hour earlier', async () => {
  const { app, board, db, start, planRow, planOf } = await startCrewBoard({
    'explicit-job-site-start-time': '07:00',
  });
  const need = db.add('equipment-requirements', { 'job-production-plan': planRow, resource: 'Equipment|5' });
  const move = addMove(need, db.calendar.at(THURSDAY, '05:00'));
  await start();

  const onClose = vi.fn();
  const props = { title: 'Set', attributes: ATTRIBUTES, plans: [planOf(planRow)], onClose };
  const form = createElement(SetAttributeForm, props);
  render(createElement(AppContext, { value: app }, createElement(CrewBoardContext, { value: board }, form)));
  const user = userEvent.setup();
  await pickOption(user, 'Set', 'Start time at the job site');
  await user.type(await page.findByRole('textbox', { name: 'Start time at the job site' }), '6 AM{Tab}');
  await user.click(page.getByRole('button', { name: 'Apply' }));
  await waitFor(() => expect(onClose).toHaveBeenCalled());

  expect([planRow.text('job-site-start-at'), move.text('origin-at-min')]).toEqual(
    ['06:00', '04:00'].map((time) => db.calendar.at(THURSDAY, time)),
  );
});

test.each([
  ['07:00', '09:00', undefined],
  ['04:00', '23:00', undefined],
  ['20:00', '00:30', FRIDAY],
])(
  'for a plan that starts at %s, %s at the job site is never on the day before',
  async (startTime, time, day) => {
    const { start, planRow, planOf } = await startCrewBoard({ 'start-time': startTime });
    await start();

    const attribute = ATTRIBUTES.find(({ name }) => name === 'explicitJobSiteStartTime');
    expect(attribute?.valuesOf(time, planOf(planRow))).toEqual({
      explicitJobSiteStartTime: time,
      ...(day && { explicitJobSiteStartOn: day }),
    });
  },
);

test('whoever sets the planner for plans of several customers reads why there is nobody to choose', async () => {
  const { app, board, demo, start, planRow, planOf } = await startCrewBoard();
  await start();
  const other = addPlan(demo.db.get('job-sites', 1), { customer: 2 });
  const plans = [planOf(planRow), await app.use(Store).find(CREW_PLAN, other.id)];

  const props = { title: 'Set', attributes: RELATIONSHIPS, plans, onClose: () => {} };
  const form = createElement(SetAttributeForm, props);
  render(createElement(AppContext, { value: app }, createElement(CrewBoardContext, { value: board }, form)));
  await pickOption(userEvent.setup(), 'Set', 'Planner');
  await page.findByText(/select plans of only one customer/);
});

test('a job number that is pasted with blanks is set without them', async () => {
  const { app, board, start, planRow, planOf } = await startCrewBoard();
  await start();

  const user = userEvent.setup();
  const props = { title: 'Set', attributes: ATTRIBUTES, plans: [planOf(planRow)], onClose: () => {} };
  const form = createElement(SetAttributeForm, props);
  render(createElement(AppContext, { value: app }, createElement(CrewBoardContext, { value: board }, form)));
  await pickOption(user, 'Set', 'Job number');
  await user.type(await page.findByRole('textbox', { name: 'Job number' }), ' 2041 ');
  await user.click(page.getByRole('button', { name: 'Apply' }));
  await waitFor(() => expect(planRow.get('job-number')).toBe('2041'));
});

test('whoever scraps several plans at once is told of their time cards', async () => {
  const { app, board, db } = await startCrewBoard();
  const worked = db.all('job-production-plans').filter((row) => row.many('time-cards').length > 0);
  const [first, second] = worked.map((row) => row.set({ status: 'approved' }));
  assert(first && second);
  const plans = await app.use(Store).query(CREW_PLAN, { filter: { id: `${first.id},${second.id}` } });

  const dialog = createElement(StatusChange, { plans, onClose: () => {} });
  render(
    createElement(AppContext, { value: app }, createElement(CrewBoardContext, { value: board }, dialog)),
  );
  await pickOption(userEvent.setup(), 'What to do', /^Scrap/);
  const count = first.many('time-cards').length + second.many('time-cards').length;
  await page.findByText(new RegExp(`${count} time cards will still be billed`));
});

test("a customer's manager is not offered to take back a completion, which only the branch can do", async () => {
  const { demo, store, show } = await startPiece({ as: 'customer' });
  const row = addPlan(demo.db.get('job-sites', 1), { status: 'complete' });
  const plan = await store.find(CREW_PLAN, row.id);

  show(createElement(StatusChange, { plans: [plan], onClose: () => {} }));

  await page.findByText('No change of status is possible for these plans');
});
