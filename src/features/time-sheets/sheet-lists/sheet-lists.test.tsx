import type { RecordOf } from '@core/store/record-types';
import { spawn } from '@core/tasks/spawn';
import { PageRefresh } from '@data/polling/page-refresh';
import type { Row } from '@demo/database/row';
import { addToCrew } from '@demo/domains/crews/add-to-crew';
import { addPlan } from '@demo/domains/plans/add-plan';
import { addWorkingShift } from '@demo/domains/shifts/add-working-shift';
import { addDays } from '@lib/dates/day';
import { sumBy } from '@lib/numbers/statistics';
import { IdleDetector } from '@platform/idle/idle-detector';
import { act, screen, within, waitFor } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { startApp } from '@testing/start-app';
import { startPiece } from '@testing/start-piece';
import { startSession } from '@testing/start-session';
import { expect, test } from 'vitest';
import { cloneTimeSheetsFromSourcePlan, openCrewSheets, REQUIREMENT_INCLUDES } from './crews/crew-sheets';
import { PlanCrewTimeSheets } from './crews/plan-crew-time-sheets';
import { driverSummaries } from './driver-days/driver-summaries';

test("a driver's approved days add up, in miles, and rejected sheets count nowhere", () => {
  const day = (id: string, status: string, odometerUnitOfMeasure = 'mile') => ({
    driver: { id, name: id },
    timeSheet: { status, durationMinutes: 480, productiveMinutes: 400 },
    odometerDistance: 100,
    odometerUnitOfMeasure,
  });

  expect(
    driverSummaries([
      day('Al', 'rejected'),
      day('Bo', 'approved'),
      day('Bo', 'approved', 'kilometer'),
      day('Bo', 'submitted'),
    ]),
  ).toEqual([
    {
      id: 'Bo',
      name: 'Bo',
      dayCount: 2,
      durationMinutes: 960,
      productiveMinutes: 800,
      minutesAwaitingApproval: 480,
      minutesTotal: 1440,
      odometerDistance: expect.closeTo(162.14, 2) as number,
    },
  ]);
});

test('whoever returns to the approved time exports the days that were approved meanwhile, too', async () => {
  const { app, demo } = await startApp({
    as: 'trucker',
    at: '/browse/branches/1/truckers/1/time-sheets/approved',
    prepare({ db }) {
      for (const sheet of db.all('time-sheets')) sheet.set({ status: 'submitted' });
    },
  });
  const approved = await screen.findByText('Approved days');
  expect(approved.nextSibling).toHaveTextContent(/^0$/);

  for (const sheet of demo.db.all('time-sheets')) sheet.set({ status: 'approved' });
  act(() => void (app.use(IdleDetector).returnCount += 1));
  await waitFor(() => expect(approved.nextSibling).toHaveTextContent(/^[1-9]/));
});

test("a crew's sheets are copied from an earlier plan, and one refused approval holds up no other", async () => {
  const { user, demo, visit } = await startApp({ at: '/browse' });
  const { db } = demo;
  const crewOf = (plan: Row) => plan.many('labor-requirements').filter((each) => each.one('resource'));
  const plan = db
    .where('job-production-plans', { status: 'complete' })
    .findLast(
      (each) =>
        each.one('project') &&
        crewOf(each).length > 1 &&
        each.one('customer')?.flag('is-expecting-crew-requirement-time-sheets'),
    ) as Row;
  const [first, second] = crewOf(plan) as [Row, Row];
  const earlier = db
    .where('job-production-plans', { status: 'complete' })
    .find((each) => each !== plan && crewOf(each).length > 0) as Row;
  const [source] = crewOf(earlier) as [Row];
  const start = source.text('start-at-effective');

  for (const requirement of [...crewOf(plan), source]) requirement.one('time-sheet')?.remove();
  earlier.set({
    'is-template': true,
    'template-name': 'Usual crew',
    customer: plan.one('customer'),
    project: plan.one('project'),
  });
  source.set({
    resource: first.one('resource'),
    'resource-classification': first.one('resource-classification'),
    'start-at': start,
  });
  db.add('time-sheet-line-items', {
    'time-sheet': db.add('time-sheets', { subject: source }),
    'start-at': start,
    'end-at': db.calendar.minutesAfter(90, start),
    description: 'Raking',
  });

  // This one did not come to the earlier plan, but has worked on this one.
  const absence = addToCrew(earlier, second.one('resource') as Row);
  absence.set({ 'resource-classification': second.one('resource-classification') });
  db.add('time-sheet-no-shows', { 'time-sheet': db.add('time-sheets', { subject: absence }) });

  const day = plan.text('start-on');
  await visit(
    `/browse/branches/1/customers/${plan.one('customer')?.id}/time-sheets?startDate=${day}&endDate=${day}&type=labor`,
  );
  const card = (await screen.findByRole('list', { name: `Crew of ${plan.text('job-name')}` }))
    .parentElement as HTMLElement;

  await user.click(within(card).getByRole('button', { name: 'Copy From…' }));
  await user.click((await screen.findAllByRole('button', { name: 'Usual crew' }))[0] as HTMLElement);
  await screen.findByDisplayValue('Raking');
  demo.faults.add({
    method: 'POST',
    path: '/v1/time-sheet-approvals',
    status: 422,
    detail: 'Payroll is closed',
    times: 1,
  });
  await user.click(screen.getByRole('button', { name: 'Save and Approve' }));

  await screen.findByText(/Payroll is closed/);
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  expect(crewOf(plan).filter((each) => each.one('time-sheet')?.text('status') === 'approved')).toHaveLength(
    crewOf(plan).length - 1,
  );
  expect(
    first
      .many('time-sheet.time-sheet-line-items')
      .map((item) => [item.text('description'), Date.parse(item.text('start-at'))]),
  ).toEqual([['Raking', Date.parse(first.text('start-at-effective'))]]);
  expect(second.many('time-sheet.time-sheet-line-items')).toHaveLength(1);
});

test('a sheet that is approved on its own leaves the dialog in which several are edited', async () => {
  const { user, demo, visit } = await startApp({ at: '/browse' });
  const sheet = demo.db
    .where('time-sheets', { status: 'editing' })
    .findLast((row) => row.one('subject')?.is('labor-requirements'));
  const plan = sheet?.one('subject.job-production-plan');
  const day = plan?.text('start-on');
  await visit(
    `/browse/branches/1/customers/${plan?.one('customer')?.id}/time-sheets?startDate=${day}&endDate=${day}`,
  );

  const name = `Edit the time sheet of ${sheet?.one('subject.resource')?.text('nickname')}`;
  await user.click(await screen.findByRole('button', { name }));
  await user.click(await screen.findByRole('button', { name: 'Approve' }));
  await user.click(await screen.findByRole('button', { name: 'Approve Time Sheet' }));
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  expect(sheet?.text('status')).toBe('approved');
});

test('the sheets that a crew has handed in are reviewed and approved together', async () => {
  const { user, demo, visit } = await startApp({ as: 'customer', at: '/browse' });
  const { db } = demo;
  const day = db.calendar.day(-3);
  const plan = addPlan(db.get('job-sites', 1), {
    'start-on': day,
    'job-name': 'Elm Court',
    status: 'complete',
  });
  const sheets = [1, 2, 3].map((id) => {
    const place = addToCrew(plan, db.get('laborers', id));
    const sheet = db.add('time-sheets', {
      subject: place,
      status: 'submitted',
      'end-at': place.get('end-at'),
    });
    db.add('time-sheet-line-items', {
      'time-sheet': sheet,
      'start-at': place.get('start-at'),
      'end-at': place.get('end-at'),
    });
    return sheet;
  });

  await visit(`/browse/branches/1/customers/1/time-sheets?startDate=${day}&endDate=${day}`);
  await user.click(await screen.findByRole('button', { name: 'Review 3 Submitted' }));
  const dialog = within(await screen.findByRole('dialog', { name: 'Review 3 Time Sheets' }));
  expect(dialog.queryByRole('button', { name: /^(Save All|Copy From…|Edit line item)/ })).toBeNull();

  // One is sent back on its own, and the others are approved.
  await user.click((await dialog.findAllByRole('button', { name: 'Reject' }))[0] as HTMLElement);
  await user.type(await screen.findByRole('textbox', { name: 'Comment' }), 'You left at noon');
  await user.click(screen.getByRole('button', { name: 'Reject Time Sheet' }));
  await user.click(
    within(await screen.findByRole('dialog', { name: 'Review 2 Time Sheets' })).getByRole('button', {
      name: 'Approve All',
    }),
  );
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  expect(sheets.map((sheet) => sheet.text('status')).toSorted()).toEqual([
    'approved',
    'approved',
    'rejected',
  ]);

  // Whoever exports the day's sheets for payroll reads that one is among them that nobody should pay yet.
  await user.click(screen.getByRole('tab', { name: 'Export' }));
  await user.click(await screen.findByRole('button', { name: 'Select All' }));
  screen.getByText(/ selected, 1 not approved$/);
});

test('whoever exports for payroll sees what a colleague has exported, and what was changed since', async () => {
  const { app, user, demo, visit } = await startApp({ as: 'customer', at: '/browse' });
  const { db } = demo;
  const day = db.calendar.day(-3);
  const plan = addPlan(db.get('job-sites', 1), { 'start-on': day, status: 'complete' });
  const sheets = [1, 2].map((id) => {
    const subject = addToCrew(plan, db.get('laborers', id));
    return db.add('time-sheets', { subject, status: 'approved' });
  });
  const badges = () =>
    screen.queryAllByText(/Export(ed)?$/, { selector: 'td *' }).map((each) => each.textContent);

  await visit(`/browse/branches/1/customers/1/time-sheets?startDate=${day}&endDate=${day}&tab=export`);
  await screen.findByRole('button', { name: 'Select All' });
  expect(badges()).toEqual([]);

  const organization = db.get('brokers', 1);
  const file = db.add('time-sheets-exports', { organization, status: 'processed', 'time-sheets': sheets });
  app.use(PageRefresh).trigger();
  await waitFor(() => expect(badges()).toEqual(['Exported', 'Exported']));
  await screen.findByRole('button', { name: 'Download' });

  const changedAt = new Date(Date.parse(file.text('created-at') ?? '') + 60_000).toISOString();
  db.add('time-sheet-status-changes', {
    'time-sheet': sheets[0],
    status: 'approved',
    'changed-at': changedAt,
  });
  app.use(PageRefresh).trigger();
  await waitFor(() => expect(badges()).toEqual(['Changed since Export', 'Exported']));

  await user.click(screen.getByRole('button', { name: 'Select All' }));
  screen.getByText(/ not approved, 2 exported already$/);
});

test('hours that were sent back do not count among those to export', async () => {
  const { demo, visit } = await startApp({ as: 'customer', at: '/browse' });
  const { db } = demo;
  const { calendar } = db;
  const day = calendar.day(-3);
  const plan = addPlan(db.get('job-sites', 1), { 'start-on': day, status: 'complete' });
  for (const [id, status, end] of [
    [1, 'approved', '15:00'],
    [2, 'rejected', '12:00'],
  ] as const)
    db.add('time-sheets', {
      subject: addToCrew(plan, db.get('laborers', id)),
      status,
      'start-at': calendar.at(-3, '07:00'),
      'end-at': calendar.at(-3, end),
    });

  await visit(`/browse/branches/1/customers/1/time-sheets?startDate=${day}&endDate=${day}&tab=export`);
  expect(await screen.findByRole('row', { name: /^Total/ })).toHaveTextContent('8.00');
});

test('proposed hours that include time off say so until they are corrected', async () => {
  const { user, demo, visit } = await startApp({ as: 'customer', at: '/browse' });
  const { db } = demo;
  const { calendar } = db;
  const day = calendar.day(-3);
  const plan = addPlan(db.get('job-sites', 1), {
    'start-on': day,
    'job-name': 'Elm Court',
    status: 'complete',
  });
  const laborer = db.get('laborers', 1);
  addToCrew(plan, laborer);
  db.add('resource-unavailabilities', {
    resource: laborer.one('user'),
    'start-at': calendar.at(-3, '12:00'),
    'end-at': calendar.at(-3, '23:59'),
  });

  await visit(`/browse/branches/1/customers/1/time-sheets?startDate=${day}&endDate=${day}`);
  const crew = within(await screen.findByRole('list', { name: 'Crew of Elm Court' }));
  await user.click(crew.getByRole('button', { name: /^Add the time sheet/ }));
  await screen.findByText(/from 12:00 PM CDT$/);

  const end = screen.getByRole('textbox', { name: 'End: time' });
  await user.clear(end);
  await user.type(end, '12{Tab}');
  await waitFor(() => expect(screen.queryByText(/from 12:00 PM CDT$/)).toBeNull());
});

test('rejected sheets are approved with the others only if the office has corrected them', async () => {
  const { user, demo, visit } = await startApp({ as: 'customer', at: '/browse' });
  const { db } = demo;
  const day = db.calendar.day(-3);
  const plan = addPlan(db.get('job-sites', 1), {
    'start-on': day,
    'job-name': 'Elm Court',
    status: 'complete',
  });
  const sheets = [1, 2].map((id) => {
    const place = addToCrew(plan, db.get('laborers', id));
    const sheet = db.add('time-sheets', { subject: place, status: 'rejected' });
    db.add('time-sheet-line-items', {
      'time-sheet': sheet,
      'start-at': place.get('start-at'),
      'end-at': place.get('end-at'),
    });
    return sheet;
  });

  await visit(`/browse/branches/1/customers/1/time-sheets?startDate=${day}&endDate=${day}`);
  const crew = await screen.findByRole('list', { name: 'Crew of Elm Court' });
  await user.click(within(crew.parentElement as HTMLElement).getByRole('button', { name: 'Enter All' }));
  await user.click((await screen.findAllByRole('button', { name: 'Edit line item 1' }))[0] as HTMLElement);
  await user.type(screen.getByRole('textbox', { name: 'Break' }), '30');
  await user.click(screen.getByRole('button', { name: 'Save and Approve' }));
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  expect(sheets.map((sheet) => sheet.text('status'))).toEqual(['approved', 'rejected']);
});

/**
 * Opens the sheets of an operator and the machine, and ticks that the operator's hours are added to the machine's. A colleague may
 * enter others for the machine, before that or with `enterOthers`.
 */
async function enterOperatorAndMachine({ hasOthers = false } = {}) {
  const { user, demo, visit } = await startApp({ as: 'customer', at: '/browse' });
  const { db } = demo;
  const day = db.calendar.day(-3);
  const plan = addPlan(db.get('job-sites', 1), {
    'start-on': day,
    'job-name': 'Elm Court',
    status: 'complete',
  });
  const operator = addToCrew(plan, db.get('laborers', 1));
  const machine = db.add('equipment-requirements', {
    'job-production-plan': plan,
    resource: db.get('equipments', 1),
    'labor-requirement': operator,
    'end-at': operator.get('end-at'),
  });
  const enterOthers = () => {
    const startAt = operator.text('start-at');
    const sheet = db.add('time-sheets', { subject: machine, status: 'editing' });
    db.add('time-sheet-line-items', {
      'time-sheet': sheet,
      'start-at': startAt,
      'end-at': db.calendar.minutesAfter(120, startAt),
    });
  };
  if (hasOthers) enterOthers();

  await visit(`/browse/branches/1/customers/1/time-sheets?startDate=${day}&endDate=${day}`);
  const crew = await screen.findByRole('list', { name: 'Crew of Elm Court' });
  await user.click(within(crew.parentElement as HTMLElement).getByRole('button', { name: 'Enter All' }));
  await user.click(await screen.findByRole('checkbox', { name: /^Add these hours/ }));

  return { user, operator, machine, enterOthers };
}

test("a machine's proposed hours give way to those that its operator adds in the same save", async () => {
  const { user, operator, machine } = await enterOperatorAndMachine();
  const hoursOf = (row: Row) =>
    row
      .many('time-sheet.time-sheet-line-items')
      .map((item) => [item.text('end-at'), item.number('break-minutes')]);

  const [breakField] = screen.getAllByRole('textbox', { name: 'Break' }) as [HTMLElement];
  await user.type(breakField, '3000');
  // The operator's sheet is refused, so the machine's waits for it.
  await user.click(screen.getByRole('button', { name: 'Save All' }));
  await screen.findByText(/^Some line items are not complete/);
  await user.clear(breakField);
  await user.type(breakField, '30');
  await user.type(screen.getAllByRole('textbox', { name: 'Notes' })[1] as HTMLElement, 'Lost oil');
  await user.click(screen.getByRole('button', { name: 'Save All' }));

  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  expect(hoursOf(operator)).toEqual([[operator.text('end-at'), 30]]);
  expect(hoursOf(machine)).toEqual(hoursOf(operator));
  expect(machine.one('time-sheet')?.text('notes')).toBe('Lost oil');
});

test.each([
  ['before', [/^This sheet waits/]],
  ['meanwhile', [/^This sheet waits/, /^This time sheet has been entered meanwhile/]],
])(
  "a machine's hours are not approved unseen if a colleague has entered others than its operator's %s",
  async (when, refusals) => {
    const hasOthers = when === 'before';
    const { user, machine, enterOthers } = await enterOperatorAndMachine({ hasOthers });
    if (!hasOthers) enterOthers();
    const approve = () => user.click(screen.getByRole('button', { name: 'Save and Approve' }));
    const status = () => machine.one('time-sheet')?.text('status');

    for (const refusal of refusals) {
      await approve();
      await screen.findByText(refusal);
      expect(status()).toBe('editing');
    }

    await approve();
    await waitFor(() => expect(status()).toBe('approved'));
  },
);

test('somebody who did not come gets no hours from the sheets of an earlier plan', async () => {
  const { app, store, demo } = await startSession();
  const { db } = demo;
  const [earlier, plan] = [-2, -1].map((day) =>
    addPlan(db.get('job-sites', 1), { 'start-on': db.calendar.day(day), status: 'complete' }),
  ) as [Row, Row];
  const [worked, absent] = [earlier, plan].map((each) => addToCrew(each, db.get('laborers', 1))) as [
    Row,
    Row,
  ];
  db.add('time-sheet-line-items', {
    'time-sheet': db.add('time-sheets', { subject: worked }),
    'start-at': worked.text('start-at'),
    'end-at': worked.text('end-at'),
  });
  const sheet = db.add('time-sheets', { subject: absent, status: 'editing' });
  db.add('time-sheet-no-shows', { 'time-sheet': sheet });

  const requirement = await store.find('labor-requirement', absent.id, { include: REQUIREMENT_INCLUDES });
  const opened = await spawn(store, () =>
    openCrewSheets(requirement.jobProductionPlan as RecordOf<'job-production-plan'>, [requirement]),
  );
  await spawn(store, () => cloneTimeSheetsFromSourcePlan(app, opened, earlier.id));
  await opened[0]?.form.save();
  expect(sheet.many('time-sheet-line-items')).toEqual([]);
});

test('driver days get sheets in bulk; a refused one stays open, as does one edited meanwhile, and the line items show the same hours', async () => {
  const { user, demo, visit } = await startApp({ as: 'trucker', at: '/browse' });
  const { db } = demo;
  const day = db
    .all('time-cards')
    .findLast((card) => card.one('trucker')?.id === '1' && card.text('status') === 'approved')
    ?.one('tender-job-schedule-shift.trucker-shift-set')
    ?.text('start-on');
  const days = db
    .all('trucker-shift-sets')
    .filter((each) => each.one('trucker')?.id === '1' && each.text('start-on') === day);

  for (const sheet of db.all('time-sheets'))
    for (const row of [...sheet.many('time-sheet-line-items'), sheet]) row.remove();
  days[0]?.one('tender-job-schedule-shifts.time-cards')?.set({ 'down-minutes': 23 });
  await visit(`/browse/branches/1/truckers/1/time-sheets?startOn=${day}&endOn=${day}`);
  await user.click(await screen.findByRole('button', { name: /^Add \d+ Time Sheet/ }));
  await screen.findByText('The time card has 23 min down');
  demo.faults.add({
    method: 'POST',
    path: '/v1/time-sheet-line-items',
    status: 422,
    detail: 'Too long',
    times: 1,
  });
  await user.click(await screen.findByRole('button', { name: 'Save All' }));

  await screen.findByText(/Too long/);
  await screen.findByRole('dialog', { name: 'Edit 1 Time Sheet' });
  const release = demo.faults.hold({ method: 'POST', path: '/v1/time-sheet-line-items' });
  await user.click(screen.getByRole('button', { name: 'Save All' }));
  expect(screen.getByRole('button', { name: 'Leave Out' })).toHaveProperty('disabled', true);
  await user.type(screen.getByRole('textbox', { name: 'Notes' }), 'Late start');
  release();
  await screen.findByText(/changed while it was being saved/);
  await user.click(screen.getByRole('button', { name: 'Save All' }));
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());

  const items = db.all('time-sheet-line-items');
  expect(db.all('time-sheets')).toHaveLength(days.length);
  expect(db.where('time-sheets', { notes: 'Late start' })).toHaveLength(1);
  expect(items).toHaveLength(days.flatMap((each) => each.many('tender-job-schedule-shifts')).length);

  await visit(
    `/browse/branches/1/truckers/1/time-sheet-line-items?startOn=${day}&endOn=${addDays(day ?? '', 1)}`,
  );
  const hours =
    sumBy(items, (item) => Date.parse(item.text('end-at')) - Date.parse(item.text('start-at'))) / 3_600_000;
  expect(
    (await screen.findByRole('table', { name: 'Line Items' })).querySelector('tfoot')?.textContent,
  ).toContain(hours.toFixed(2));
});

test('whoever approves hours sees that a driver has had another shift since the sheet was handed in', async () => {
  const { demo, user, visit } = await startApp({ as: 'trucker', at: '/browse' });
  const { db } = demo;
  const { calendar } = db;
  const first = { start: calendar.minutesAfter(-600), assigned: calendar.minutesAfter(-900) };
  const rainedOut = { start: calendar.minutesAfter(-90), assigned: calendar.minutesAfter(-900) };
  const second = { start: calendar.minutesAfter(-60), assigned: calendar.minutesAfter(-100) };
  for (const shifts of [[first, second], [rainedOut], [rainedOut, second]]) {
    const day = db.add('trucker-shift-sets', {});
    for (const { start, assigned } of shifts)
      addWorkingShift(db, start, { 'seller-operations-contact-assigned-at': assigned }).shift.set({
        'trucker-shift-set': day,
      });
    const sheet = db.add('time-sheets', { subject: day, status: 'submitted' });
    db.add('time-sheet-status-changes', {
      'time-sheet': sheet,
      status: 'submitted',
      'changed-at': calendar.minutesAfter(-120),
    });
  }

  await visit(`/browse/branches/1/truckers/1/time-sheets?startOn=${calendar.today}&endOn=${calendar.today}`);
  expect(await screen.findAllByText('Not on the sheet: 1 shift')).toHaveLength(2);

  await user.click(screen.getByRole('button', { name: 'Review 3 Submitted' }));
  const review = await screen.findByRole('dialog', { name: 'Review 3 Time Sheets' });
  expect(within(review).getAllByText(/Not on the sheet: 1 shift$/)).toHaveLength(2);
});

test('hours that were sent back for a correction are not deleted with sheets that nobody has submitted', async () => {
  const { demo, user, visit } = await startApp({ as: 'trucker', at: '/browse' });
  const { db } = demo;
  const { today } = db.calendar;
  const [draft, rejected] = db.where('trucker-shift-sets', { trucker: 1, 'start-on': today });
  db.add('time-sheets', { subject: draft, status: 'editing' });
  db.add('time-sheets', { subject: rejected, status: 'rejected' });

  await visit(`/browse/branches/1/truckers/1/time-sheets?startOn=${today}&endOn=${today}`);
  await screen.findByRole('button', { name: 'Edit 2' });
  await user.click(screen.getByRole('button', { name: 'Delete…' }));
  expect(await screen.findAllByRole('checkbox')).toEqual([
    screen.getByRole('checkbox', { name: new RegExp(draft?.one('driver')?.text('name') ?? '-') }),
  ]);
});

test('a driver is offered to enter and delete their own hours, but not those of other drivers', async () => {
  const { demo, visit } = await startApp({ as: 'driver', at: '/browse' });
  const own = demo.db.where('trucker-shift-sets', { trucker: 1, driver: 5 }).at(0);
  const day = own?.text('start-on');
  const names = demo.db
    .where('trucker-shift-sets', { trucker: 1, 'start-on': day })
    .map((each) => each.one('driver')?.text('name'));
  expect(names.length).toBeGreaterThan(1);

  await visit(`/browse/branches/1/truckers/1/time-sheets?startOn=${day}&endOn=${day}`);
  const list = within(await screen.findByRole('list', { name: 'Driver days' }));
  expect(list.getAllByRole('listitem')).toHaveLength(names.length);
  expect(list.getAllByRole('button', { name: /time sheet of/ })).toHaveLength(1);
});

test('a driver who manages another driver is offered to add the time sheet that this one lacks', async () => {
  const { demo, visit } = await startApp({ as: 'driver', at: '/browse' });
  const { db } = demo;
  const other = db.where('trucker-shift-sets', { trucker: 1 }).find((each) => each.one('driver')?.id !== '5');
  const [day, driver] = [other?.text('start-on'), other?.one('driver')];
  other?.one('time-sheet')?.remove();
  const membershipOf = (user: unknown) =>
    db.where('trucker-memberships', { user, organization: 'Trucker|1' })[0];
  db.add('driver-managers', {
    trucker: 1,
    'manager-membership': membershipOf(5),
    'managed-membership': membershipOf(driver),
  });

  await visit(`/browse/branches/1/truckers/1/time-sheets?startOn=${day}&endOn=${day}`);
  await screen.findByRole('button', { name: new RegExp(`Add the time sheet of ${driver?.text('name')}`) });
});

test("a trucker's days are narrowed to one of their plans, not to those of the days shown before", async () => {
  const { demo, visit, user } = await startApp({ as: 'planner', at: '/browse' });
  const days = demo.db.where('trucker-shift-sets', { trucker: 1 });
  const show = async (day = '') => {
    const plans = days
      .filter((each) => each.text('start-on') === day)
      .flatMap((each) => each.many('tender-job-schedule-shifts.job-schedule-shift.job.job-production-plan'));
    const jobs = [...new Set(plans.map((plan) => plan.text('job-name')))];

    await visit(`/browse/branches/1/truckers/1/time-sheets?startOn=${day}&endOn=${day}`);
    await screen.findAllByText(new RegExp(jobs[0] ?? ''));
    return jobs;
  };
  const [first, second] = [...new Set(days.map((each) => each.text('start-on')))].toSorted();

  await show(first);
  const jobs = await show(second);
  await user.click(await screen.findByRole('combobox', { name: 'Plan' }));
  expect(await screen.findAllByRole('option')).toHaveLength(jobs.length);
});

test('hours that are still to come are neither proposed for a driver nor approved for a crew', async () => {
  const now = new Date('2026-06-10T15:00:00Z');
  const { user, demo, visit } = await startApp({ at: '/browse', now });
  const { db } = demo;
  const plan = db
    .all('job-production-plans')
    .find(
      (each) =>
        each.text('status') === 'approved' &&
        each.many('labor-requirements').filter((crew) => crew.one('resource')).length > 1,
    ) as Row;
  const [done, ahead] = plan.many('labor-requirements').filter((each) => each.one('resource')) as [Row, Row];
  for (const each of [...plan.many('labor-requirements'), ...plan.many('equipment-requirements')])
    if (each !== done && each !== ahead) each.remove();
  for (const [each, endAt] of [
    [done, db.calendar.minutesAfter(-30)],
    [ahead, db.calendar.minutesAfter(90)],
  ] as const)
    each.set({ 'start-at': db.calendar.minutesAfter(-300), 'end-at': endAt });

  const day = plan.text('start-on');
  await visit(
    `/browse/branches/1/customers/${plan.one('customer')?.id}/time-sheets?startDate=${day}&endDate=${day}`,
  );
  const card = (await screen.findByRole('list', { name: `Crew of ${plan.text('job-name')}` }))
    .parentElement as HTMLElement;
  await user.click(within(card).getByRole('button', { name: 'Enter All' }));
  await screen.findByText(/^1 of 2 time sheets can be saved but not approved yet/);
  // The sheets are saved and approved although the user leaves the page at once.
  const respond = demo.faults.hold({ method: 'POST' });
  await user.click(screen.getByRole('button', { name: 'Save and Approve' }));
  await visit('/about');
  respond();

  await screen.findByText(/1 time sheet saved but not approved/);
  expect([done, ahead].map((each) => each.one('time-sheet')?.text('status'))).toEqual([
    'approved',
    'editing',
  ]);

  for (const sheet of db.all('time-sheets').filter((each) => each.one('subject')?.is('trucker-shift-sets')))
    sheet.remove();
  const today = db.calendar.dayOf(now.toISOString());
  await visit(`/browse/branches/1/truckers/1/time-sheets?startOn=${today}&endOn=${today}`);
  await screen.findByText(/^\d+ days? not over yet$/);
});

test('a driver who finished early is done, and planned hours that nobody may have worked say so', async () => {
  const { user, demo, visit } = await startApp({ as: 'trucker', at: '/browse' });
  const { calendar } = demo.db;
  for (const day of demo.db.all('trucker-shift-sets')) day.remove();
  const addDay = (hoursAgo: number, driver: number) => {
    const { shift } = addWorkingShift(demo.db, calendar.minutesAfter(-60 * hoursAgo), {
      'seller-operations-contact': driver,
    });
    return shift.set({ 'trucker-shift-set': demo.db.add('trucker-shift-sets', {}) });
  };
  demo.db.add('time-cards', {
    'tender-job-schedule-shift': addDay(5, 5),
    'start-at': calendar.minutesAfter(-300),
    'end-at': calendar.minutesAfter(-60),
  });
  addDay(5, 4);
  addDay(9, 6);

  await visit(`/browse/branches/1/truckers/1/time-sheets?startOn=${calendar.today}&endOn=${calendar.today}`);
  await screen.findByText('1 day not over yet');
  // The list does not ask for the cards of each shift one by one.
  expect(demo.requests.filter(({ address }) => address.endsWith('/time-cards'))).toEqual([]);
  await user.click(screen.getByRole('button', { name: 'Add 2 Time Sheets' }));
  await screen.findByText('No time card says that these planned hours were worked');
  await screen.findByText('Planned hours');

  await user.click(screen.getByRole('button', { name: 'Save All' }));
  await user.click(await screen.findByRole('button', { name: 'Edit 2' }));
  await screen.findByText('No time card says that these planned hours were worked');
  expect(screen.getAllByText('Planned hours')).toHaveLength(1);
});

test.each([
  ['added', 403, true],
  ['not proposed from the schedule', 500, false],
])('time sheets are %s while the time cards cannot be read (%i)', async (_, status, isAdded) => {
  const { app, user, demo, visit } = await startApp({ as: 'trucker', at: '/browse' });
  const { calendar } = demo.db;
  for (const day of demo.db.all('trucker-shift-sets')) day.remove();
  const { shift } = addWorkingShift(demo.db, calendar.minutesAfter(-9 * 60));
  shift.set({ 'trucker-shift-set': demo.db.add('trucker-shift-sets', {}) });
  demo.faults.add({ method: 'GET', path: 'include=tender-job-schedule-shifts.time-cards', status });

  await visit(`/browse/branches/1/truckers/1/time-sheets?startOn=${calendar.today}&endOn=${calendar.today}`);
  await user.click(await screen.findByRole('button', { name: 'Add 1 Time Sheet' }));
  if (!isAdded) {
    await waitFor(() => expect(flashTexts(app)).toHaveLength(1));
    expect(screen.queryByRole('button', { name: 'Save All' })).toBeNull();
    demo.faults.clear();
    await user.click(screen.getByRole('button', { name: 'Add 1 Time Sheet' }));
  }
  await user.click(await screen.findByRole('button', { name: 'Save All' }));

  // A saved sheet no longer needs the cards.
  demo.faults.add({ method: 'GET', path: 'include=tender-job-schedule-shifts.time-cards', status });
  await user.click(await screen.findByRole('button', { name: 'Edit 1' }));
  await screen.findByRole('button', { name: 'Save All' });
});

test('hours whose save got no response are saved by the next "Save All", and not refused as an overlap', async () => {
  const { user, demo, visit } = await startApp({ as: 'trucker', at: '/browse' });
  const { calendar } = demo.db;
  for (const day of demo.db.all('trucker-shift-sets')) day.remove();
  const { shift } = addWorkingShift(demo.db, calendar.minutesAfter(-9 * 60));
  const day = demo.db.add('trucker-shift-sets', {});
  shift.set({ 'trucker-shift-set': day });

  await visit(`/browse/branches/1/truckers/1/time-sheets?startOn=${calendar.today}&endOn=${calendar.today}`);
  await user.click(await screen.findByRole('button', { name: 'Add 1 Time Sheet' }));
  demo.faults.add({ method: 'POST', path: '/v1/time-sheet-line-items', drop: 'response', times: 1 });
  await user.click(await screen.findByRole('button', { name: 'Save All' }));
  await screen.findByText(/^The server could not be reached/);

  await user.click(screen.getByRole('button', { name: 'Save All' }));
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  expect(day.many('time-sheet.time-sheet-line-items')).toHaveLength(1);
});

test("a crew's list follows the sheets that colleagues enter, and whom they add to the plan or take off it", async () => {
  const { app, demo, visit } = await startApp({ at: '/browse' });
  const requirement = demo.db
    .all('labor-requirements')
    .findLast(
      (each) =>
        each.one('resource') &&
        each.one('time-sheet') &&
        each.one('job-production-plan.customer')?.flag('is-expecting-crew-requirement-time-sheets'),
    ) as Row;
  const plan = requirement.one('job-production-plan') as Row;
  const laborer = requirement.one('resource') as Row;
  const day = plan.text('start-on');
  requirement.one('time-sheet')?.remove();

  await visit(
    `/browse/branches/1/customers/${plan.one('customer')?.id}/time-sheets?startDate=${day}&endDate=${day}`,
  );
  const crew = await screen.findByRole('list', { name: `Crew of ${plan.text('job-name')}` });
  const statuses = () => within(crew).queryAllByText('Submitted').length;
  const before = statuses();

  demo.db.add('time-sheets', { subject: requirement, status: 'submitted' });
  app.use(PageRefresh).trigger();
  await waitFor(() => expect(statuses()).toBe(before + 1));

  requirement.remove();
  app.use(PageRefresh).trigger();
  await waitFor(() => expect(statuses()).toBe(before));

  demo.db.add('time-sheets', { subject: addToCrew(plan, laborer), status: 'submitted' });
  app.use(PageRefresh).trigger();
  await waitFor(() => expect(statuses()).toBe(before + 1));
});

test("a plan's list adds the laborer whom a colleague puts on an open position", async () => {
  const { app, demo, show } = await startPiece();
  const plan = addPlan(demo.db.get('job-sites', 1), { 'job-name': 'Elm Court' });
  const laborer = demo.db.get('laborers', 1);
  const position = addToCrew(plan, laborer).set({ resource: null });

  show(<PlanCrewTimeSheets planId={plan.id} />);
  await screen.findByText('No crew to show');

  position.set({ resource: laborer });
  app.use(PageRefresh).trigger();
  await screen.findByRole('list', { name: 'Crew of Elm Court' });
});

test.each(['07:00', null])(
  'the hours that nobody has entered on earlier days, for a plan at %s, are one press away',
  async (time) => {
    const { user } = await startApp({
      as: 'customer',
      at: '/browse/branches/1/customers/1/time-sheets',
      prepare({ db }) {
        const customer = db.get('customers', 1).set({ 'is-expecting-crew-requirement-time-sheets': true });
        const day = db.calendar.day(-3);
        const plan = addPlan(db.get('job-sites', 1), {
          customer,
          'start-on': day,
          'start-time': time,
          'job-name': 'Elm Court',
          status: 'complete',
        });
        addToCrew(plan, db.get('laborers', 1));
      },
    });

    await screen.findByText(/of earlier days (is|are) missing/);
    await user.click(screen.getByRole('button', { name: 'Show' }));
    await screen.findByRole('list', { name: 'Crew of Elm Court' });

    const days = screen
      .getAllByText(/ of \d+ sheet/)
      .map(({ textContent }) => Date.parse(`${textContent.split(' · ')[0]} 2026`));
    expect(days).toEqual(days.toSorted((a, b) => a - b));
  },
);

test('nobody is expected to enter hours for a job that was called off, nor paid for its whole day unasked', async () => {
  const { user, demo, visit, networkIdle } = await startApp({
    as: 'customer',
    at: '/browse/branches/1/customers/1/time-sheets',
    prepare({ db }) {
      for (const places of ['labor-requirements', 'equipment-requirements'])
        for (const place of db.all(places)) place.remove();

      const customer = db.get('customers', 1).set({ 'is-expecting-crew-requirement-time-sheets': true });
      const plan = addPlan(db.get('job-sites', 1), {
        customer,
        'start-on': db.calendar.day(-3),
        'job-name': 'Elm Court',
        status: 'cancelled',
      });
      addToCrew(plan, db.get('laborers', 1));
    },
  });
  const { calendar } = demo.db;
  await screen.findByText('No crew to show');
  await networkIdle();
  expect(screen.queryByText(/of earlier days (is|are) missing/)).toBeNull();

  const day = calendar.day(-3);
  await visit(`/browse/branches/1/customers/1/time-sheets?startDate=${day}&endDate=${day}`);
  await screen.findByText(/ · Cancelled · 0 of 1 sheet/);
  await user.click(screen.getByRole('button', { name: 'Enter All' }));
  await user.click(await screen.findByRole('button', { name: 'Save All' }));
  await screen.findByText(/^Some line items are not complete/);
  expect(demo.requests.filter(({ method }) => method === 'POST')).toEqual([]);
});

test('each day of a job of several days is typed like the first', async () => {
  const { user, demo, visit } = await startApp({ as: 'customer', at: '/browse' });
  const { db } = demo;
  const day = db.calendar.day(-6);
  const plan = addPlan(db.get('job-sites', 1), {
    'start-on': day,
    'start-time': '07:00',
    status: 'complete',
  });
  for (const segment of plan.many('job-production-plan-segments')) segment.remove();
  plan.set({ 'goal-hours': 55 });
  const place = addToCrew(plan, db.get('laborers', 1)).set({ 'start-at': null, 'end-at': null });

  await visit(`/browse/branches/1/customers/1/time-sheets?startDate=${day}&endDate=${day}`);
  await user.click(await screen.findByRole('button', { name: /^Add the time sheet of/ }));
  const type = async (name: string, text: string) => {
    const field = (await screen.findAllByRole('textbox', { name })).at(-1) ?? document.body;
    await user.clear(field);
    await user.type(field, `${text}{Tab}`);
  };
  await type('End: time', '3:30');
  await user.click(screen.getByRole('button', { name: 'Add Line Item' }));
  await type('Start: date', db.calendar.day(-5));
  await type('Start: time', '7');
  await type('End: time', '3:30');
  await user.click(screen.getByRole('button', { name: 'Save All' }));
  const lines = () => place.one('time-sheet')?.many('time-sheet-line-items') ?? [];
  await waitFor(() =>
    expect(lines().flatMap((line) => [line.text('start-at'), line.text('end-at')])).toEqual([
      place.text('start-at-effective'),
      db.calendar.at(day, '15:30'),
      db.calendar.at(-5, '07:00'),
      db.calendar.at(-5, '15:30'),
    ]),
  );
  await screen.findByText(/^Fri 7:00 AM to 3:30 PM/);
});

test('somebody without a sheet is marked as a no-show from the list, which then says so', async () => {
  const { user, demo, visit } = await startApp({ as: 'customer', at: '/browse' });
  const { db } = demo;
  const day = db.calendar.day(-3);
  const plan = addPlan(db.get('job-sites', 1), {
    'start-on': day,
    'job-name': 'Elm Court',
    status: 'complete',
  });
  addToCrew(plan, db.get('laborers', 1));

  await visit(`/browse/branches/1/customers/1/time-sheets?startDate=${day}&endDate=${day}`);
  const crew = within(await screen.findByRole('list', { name: 'Crew of Elm Court' }));
  await user.click(crew.getByRole('button', { name: /^Add the time sheet of/ }));
  await user.click(await screen.findByRole('button', { name: 'Mark as No-Show' }));
  await user.click(
    within(await screen.findByRole('dialog', { name: 'Mark as No-Show' })).getByRole('button', {
      name: 'Mark as No-Show',
    }),
  );

  await crew.findByText('No-show');
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  expect(plan.many('labor-requirements.time-sheet.time-sheet-line-items')).toEqual([]);

  // After the mark is taken back, the sheet stays open for the hours.
  await user.click(crew.getByRole('button', { name: /^Edit the time sheet of/ }));
  await user.click(await screen.findByRole('button', { name: 'Delete Time Sheet No Show' }));
  await user.click(await screen.findByRole('button', { name: 'Confirm Delete' }));
  await waitFor(() => expect(crew.queryByText('No-show')).toBeNull());
  await user.click(screen.getByRole('button', { name: 'Add Line Item' }));
});

test.each([
  ['customer', '/browse/branches/1/customers/1/time-sheets'],
  ['planner', '/browse/branches/1/time-sheets'],
] as const)("before dawn, the sheets of last night's crews are one press away: %s", async (as, at) => {
  const { user } = await startApp({
    as,
    at,
    now: new Date('2026-06-11T07:00:00Z'),
    prepare({ db }) {
      const customer = db.get('customers', 1).set({ 'is-expecting-crew-requirement-time-sheets': true });
      const [plan] = ['Elm Court', 'Only Trucks'].map((name) =>
        addPlan(db.get('job-sites', 1), {
          customer,
          'start-on': '2026-06-10',
          'start-time': '19:00',
          'job-name': name,
          status: 'approved',
        }),
      ) as [Row];
      db.add('time-sheets', { subject: addToCrew(plan, db.get('laborers', 1)), status: 'editing' });
    },
  });

  expect(await screen.findByText(/^Also at work now: .*Elm Court/)).not.toHaveTextContent('Only Trucks');
  const [show] = screen.getAllByRole('button', { name: 'Show' }) as [HTMLElement];
  await user.click(show);
  await screen.findByText('Elm Court');
});
