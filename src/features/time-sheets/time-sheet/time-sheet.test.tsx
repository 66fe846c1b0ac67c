import { RouterHistory } from '@core/router/history/router-history';
import type { Row } from '@demo/database/row';
import type { DemoUser } from '@demo/demo-users';
import { addDriverShift } from '@demo/domains/driver-days/add-driver-shift';
import { addWorkingShift } from '@demo/domains/shifts/add-working-shift';
import { hoursBetween } from '@lib/dates/instant';
import { screen, waitFor, within } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { startApp } from '@testing/start-app';
import { assert, expect, test } from 'vitest';

async function openSheet(kind: string, failing?: RegExp, as: DemoUser = 'planner') {
  const started = await startApp({ as });
  if (failing) started.demo.faults.add({ path: failing, status: 500 });
  const sheet = started.demo.db
    .where('time-sheets', { status: 'editing' })
    .findLast((row) => row.one('subject')?.is(kind));

  await started.visit(`/browse/time-sheets/${sheet?.id}`);
  await screen.findByRole('list', { name: 'Line items' });

  return { ...started, sheet };
}

test("a driver's sheet is saved before it can be submitted, and is then locked", async () => {
  const { user, sheet } = await openSheet('trucker-shift-sets');

  await user.click(await screen.findByRole('button', { name: 'How do I use this?' }));
  const assistant = await screen.findByRole('dialog', { name: 'Hey Brivo' });
  await within(assistant).findAllByText(/Explain to me how the time sheet and line items works/);
  await user.click(within(assistant).getByRole('button', { name: 'Close' }));

  await user.click(screen.getByRole('button', { name: 'Add Line Item' }));
  expect(await screen.findByRole('button', { name: 'Submit' })).toHaveProperty('disabled', true);
  await user.click(screen.getByRole('button', { name: 'Save' }));
  await waitFor(() =>
    expect(screen.getByRole('button', { name: 'Submit' })).toHaveProperty('disabled', false),
  );
  expect(sheet?.many('time-sheet-line-items')).toHaveLength(3);

  await user.click(screen.getByRole('button', { name: 'Submit' }));
  await user.type(await screen.findByRole('textbox', { name: 'Comment' }), 'All there');
  await user.click(screen.getByRole('button', { name: 'Submit Time Sheet' }));

  await screen.findByRole('button', { name: 'Approve' });
  await screen.findByText('All there', { selector: 'p' });
  expect(screen.queryByRole('button', { name: 'Add Line Item' })).toBeNull();
});

test("a driver's line offers the craft classes that drivers are paid in", async () => {
  const { user } = await openSheet('trucker-shift-sets');

  await user.click(screen.getByRole('button', { name: 'Add Line Item' }));
  await user.click((await screen.findAllByRole('combobox', { name: 'Craft class' })).at(-1) ?? document.body);
  expect((await screen.findAllByRole('option')).map(({ textContent }) => textContent)).toEqual([
    expect.stringContaining('Two or Three Axles'),
    expect.stringContaining('Four or More Axles'),
  ]);
});

test("a line that is added after a driver's second job offers its cost codes, and marks them once it moves to the first job", async () => {
  const { demo, user, visit } = await startApp({ as: 'planner' });
  const { db } = demo;
  const sheet = db
    .where('time-sheets', { status: 'editing' })
    .findLast((row) => row.one('subject')?.is('trucker-shift-sets'));
  const first = sheet?.one('subject.tender-job-schedule-shifts');
  assert(first);
  const second = addDriverShift(db, {
    name: 'Second Job',
    driver: first.one('seller-operations-contact'),
    trucker: first.one('accepted-trucker') as Row,
    startAt: first.text('end-at'),
    minutes: 120,
  });
  expect(second.one('trucker-shift-set')).toBe(sheet?.one('subject'));
  for (const [index, shift] of [first, second].entries())
    db.add('job-production-plan-cost-codes', {
      'job-production-plan': shift.one('job-schedule-shift.job-production-plan'),
      'cost-code': db.add('cost-codes', { code: `77-${index}`, customer: 1, 'is-active': true }),
    });

  await visit(`/browse/time-sheets/${sheet?.id}`);
  await user.click(await screen.findByRole('button', { name: 'Add Line Item' }));

  await user.click(await screen.findByRole('combobox', { name: 'Cost code' }));
  const own = await screen.findByRole('option', { name: /77-1/ });
  expect(screen.queryByRole('option', { name: /77-0/ })).toBeNull();

  await user.click(own);
  const warning = 'This plan does not have this cost code.';
  expect(screen.queryByText(warning)).toBeNull();
  const firstJob = first.one('job-schedule-shift.job-production-plan')?.text('job-name') ?? '';
  await pickOption(user, 'Plan', new RegExp(firstJob));
  await screen.findByText(warning);
});

test('a line shows its times as they were typed, also to somebody who has chosen another time zone', async () => {
  const { user, demo } = await openSheet('labor-requirements', undefined, 'operations');
  expect(demo.db.get('users', 8).text('time-zone-id')).toBe('America/New_York');

  await user.click(screen.getByRole('button', { name: 'Edit line item 1' }));
  const line = within(screen.getByRole('listitem', { name: 'Line item 1' }));
  const start = line.getByRole('textbox', { name: 'Start: time' });
  await user.clear(start);
  await user.type(start, '6:15{Tab}');
  line.getByText(/^6:15 AM – .* CDT$/);
});

test('a sheet says that its hours include time off which was entered since', async () => {
  const { visit, demo, sheet } = await openSheet('labor-requirements');
  const [line] = sheet?.many('time-sheet-line-items') ?? [];
  demo.db.add('resource-unavailabilities', {
    resource: sheet?.one('subject.resource.user'),
    'start-at': line?.text('start-at'),
    'end-at': line?.text('end-at'),
  });

  await visit('/browse');
  await visit(`/browse/time-sheets/${sheet?.id}`);
  await screen.findByText('Away or out of service during these hours');
});

test('a duration stays as it was typed if the fields are filled in one after the other', async () => {
  const { user, sheet } = await openSheet('labor-requirements');
  await user.click(screen.getByRole('button', { name: 'Enter Durations' }));
  await user.click(screen.getAllByRole('button', { name: /^Edit line item/ }).at(-1) ?? document.body);

  const hours = screen.getByRole('textbox', { name: 'Hours' });
  const pause = screen.getByRole('textbox', { name: 'Break' });
  for (const field of screen.getAllByRole('textbox').filter((each) => [hours, pause].includes(each))) {
    await user.clear(field);
    await user.type(field, field === hours ? '9' : '60');
  }

  await user.click(screen.getByRole('button', { name: 'Save' }));
  const items = () => sheet?.many('time-sheet-line-items') ?? [];
  await waitFor(() => expect(items().map((item) => item.number('break-minutes'))).toContain(60));
  expect(items().map((item) => hoursBetween(item.text('start-at'), item.text('end-at')))).toContain(10);
});

test('a driver who worked on two plans of a job on one day charges a line to the one that began at that time', async () => {
  const { demo, user, visit } = await startApp({ as: 'planner' });
  const { db } = demo;
  const sheet = db
    .where('time-sheets', { status: 'editing' })
    .findLast((row) => row.one('subject')?.is('trucker-shift-sets'));
  for (const [hour, startTime] of [
    ['07:00', '07:00'],
    ['13:00', '13:00'],
  ] as const)
    addWorkingShift(db, db.calendar.at(-1, hour), {
      'trucker-shift-set': sheet?.one('subject'),
    }).plan.set({ 'start-time': startTime });

  await visit(`/browse/time-sheets/${sheet?.id}`);
  await user.click(await screen.findByRole('button', { name: 'Add Line Item' }));
  await user.click((await screen.findAllByRole('combobox', { name: 'Plan' })).at(-1) ?? document.body);

  await screen.findByRole('option', { name: /Test Strip 7:00 AM/ });
  expect(screen.getByRole('option', { name: /Test Strip 1:00 PM/ })).toBeVisible();
});

test("a file is called saved only once the crew sheet's save has attached it", async () => {
  const { user, sheet, demo } = await openSheet('labor-requirements');
  const picker = document.querySelector<HTMLInputElement>('input[type=file]');

  if (picker) await user.upload(picker, new File(['hours'], 'hours.png', { type: 'image/png' }));
  await screen.findByText('hours.png');
  expect(screen.queryByText('Attachment successfully saved')).toBeNull();

  expect(screen.queryByText("The laborer's machine could not be loaded")).toBeNull();
  await user.click(screen.getByRole('button', { name: 'Save' }));
  await screen.findAllByText('Attachment successfully saved');
  expect(demo.db.all('file-attachments').at(-1)?.one('attached-to')).toBe(sheet);
});

test.each([
  ["laborer's machine", /^\/v1\/labor-requirements\/\d+\/equipment-requirements/],
  ["project's cost items", /^\/v1\/.*project-phase-(revenue-items|cost-item-actuals)/],
])("a laborer's sheet opens although the %s could not be loaded, and says so", async (what, path) => {
  await openSheet('labor-requirements', path);
  screen.getByText(`The ${what} could not be loaded`);
});

test('the hours of a sheet that is taken back can be charged to a cost item of the project', async () => {
  const { user, demo, visit } = await startApp({ as: 'planner' });
  const isCharged = (row: Row) =>
    row.one('subject.job-production-plan.project') && !row.one('time-sheet-no-shows');
  const sheet = demo.db.where('time-sheets', { status: 'submitted' }).find(isCharged);

  await visit(`/browse/time-sheets/${sheet?.id}`);
  await user.click(await screen.findByRole('button', { name: 'Unsubmit' }));
  await user.click(await screen.findByRole('button', { name: 'Unsubmit Time Sheet' }));
  await user.click(await screen.findByRole('button', { name: 'Edit line item 1' }));
  screen.getByRole('combobox', { name: 'Project cost item' });
});

test('hours that get another cost code are no longer charged to the cost item of the former one', async () => {
  const isCharged = (row: Row) =>
    row.many('subject.job-production-plan.job-production-plan-project-phase-revenue-items').length > 0;
  const { user, demo, visit } = await startApp({ as: 'planner' });
  const { db } = demo;
  const sheet = db.where('time-sheets', { status: 'editing' }).find(isCharged) as Row;
  const plan = sheet.one('subject.job-production-plan') as Row;
  const path =
    'job-production-plan-project-phase-revenue-items.project-phase-revenue-item.project-phase-cost-items';
  const [item] = plan.many(path);
  const codes = ['77-100', '77-200'].map((code) =>
    db.add('cost-codes', { code, customer: plan.one('customer') }),
  );
  for (const code of codes)
    db.add('job-production-plan-cost-codes', { 'job-production-plan': plan, 'cost-code': code });
  item?.set({ 'cost-code': codes[0] });
  const [line] = sheet.many('time-sheet-line-items');

  await visit(`/browse/time-sheets/${sheet.id}`);
  await user.click(await screen.findByRole('button', { name: 'Edit line item 1' }));
  await pickOption(user, 'Project cost item', /77-100/);
  await waitFor(() =>
    expect(screen.getByRole('combobox', { name: 'Cost code' }).textContent).toMatch('77-100'),
  );
  await pickOption(user, 'Cost code', /77-200/);
  await user.click(screen.getByRole('button', { name: 'Save' }));

  await waitFor(() => expect(line?.one('cost-code')).toBe(codes[1]));
  expect(line?.one('project-cost-classification')?.id).toBeUndefined();
});

test("a laborer's sheet offers the machine that a colleague has added since another sheet was opened", async () => {
  const { user, demo, visit, sheet } = await openSheet('labor-requirements');
  const plan = sheet?.one('subject.job-production-plan') as Row;
  const laborer = plan.many('labor-requirements').find((each) => each !== sheet?.one('subject')) as Row;
  const next = laborer.one('time-sheet') ?? demo.db.add('time-sheets', { subject: laborer });
  const taken = plan.many('equipment-requirements').map((each) => each.one('resource'));
  const machine = demo.db.all('equipments').find((each) => !taken.includes(each)) as Row;

  demo.db.add('equipment-requirements', { 'job-production-plan': plan, resource: machine });
  next.set({ status: 'editing' });
  await visit(`/browse/time-sheets/${next.id}`);
  await screen.findByRole('heading', { name: new RegExp(laborer.one('resource')?.text('nickname') ?? '') });

  await user.click(await screen.findByRole('combobox', { name: 'Operates' }));
  await screen.findByRole('option', { name: new RegExp(machine.text('nickname')) });
});

test("a laborer's new hours name the machine that is chosen as theirs meanwhile", async () => {
  const { user, demo, visit, sheet: other } = await openSheet('labor-requirements');
  const plan = other?.one('subject.job-production-plan') as Row;
  const laborer = demo.db.add('labor-requirements', { 'job-production-plan': plan });
  const sheet = demo.db.add('time-sheets', { subject: laborer });
  const machines = demo.db
    .all('equipments')
    .slice(-2)
    .map((resource) =>
      demo.db.add('equipment-requirements', {
        'job-production-plan': plan,
        'resource-classification': resource.one('equipment-classification'),
        resource,
      }),
    );
  const names = machines.map((each) => new RegExp(each.one('resource')?.text('nickname') ?? ''));
  machines[0]?.set({ 'labor-requirement': laborer });

  await visit(`/browse/time-sheets/${sheet.id}`);
  const machine = await screen.findByRole('combobox', { name: 'Equipment Requirement' });
  expect(machine.textContent).toMatch(names[0] ?? '');

  await user.click(await screen.findByRole('combobox', { name: 'Operates' }));
  await user.click(await screen.findByRole('option', { name: names[0] }));
  await waitFor(() => expect(machine.textContent).not.toMatch(names[0] ?? ''));
  await user.click(screen.getByRole('option', { name: names[1] }));
  await waitFor(() => expect(machine.textContent).toMatch(names[1] ?? ''));
});

test('a line offers the cost code that the planner has added since another line was entered', async () => {
  const { user, demo, sheet } = await openSheet('labor-requirements');
  const plan = sheet?.one('subject.job-production-plan') as Row;
  const edit = async () => user.click(screen.getByRole('button', { name: 'Edit line item 1' }));
  await edit();
  await screen.findByRole('textbox', { name: 'Description' });
  await edit();

  const code = demo.db.add('cost-codes', {
    code: '77-410',
    customer: plan.one('customer'),
    'is-active': true,
  });
  demo.db.add('job-production-plan-cost-codes', { 'job-production-plan': plan, 'cost-code': code });
  await edit();

  await user.click(await screen.findByRole('combobox', { name: 'Cost code' }));
  await screen.findByRole('option', { name: /77-410/ });
});

test("a whole plan's sheet is entered on the plan, and a reload that fails does not pass for a refused status", async () => {
  const { user, demo, visit } = await startApp({ as: 'planner' });
  const { db } = demo;
  const plan = db.where('job-production-plans', { status: 'complete' }).find((row) => row.one('customer'));
  const sheet = db.add('time-sheets', { subject: plan });

  await visit(`/browse/time-sheets/${sheet.id}`);
  await screen.findByRole('heading', { name: `${plan?.text('job-name')} · Time Sheet` });
  await user.click(await screen.findByRole('button', { name: 'Save' }));
  await waitFor(() => expect(sheet.many('time-sheet-line-items')).toHaveLength(1));

  await user.click(await screen.findByRole('button', { name: 'Submit' }));
  demo.faults.add({ method: 'GET', path: `/v1/time-sheets/${sheet.id}`, status: 422, detail: 'Busy' });
  await user.click(screen.getByRole('button', { name: 'Submit Time Sheet' }));
  await screen.findByText(/Saved, but this page may be out of date/);
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  expect(sheet.text('status')).toBe('submitted');
});

test.each(['plan', 'laborer'])(
  "hours that are typed on a %s's sheet fall on the plan's day, also without a start time",
  async (kind) => {
    const { user, demo, visit } = await startApp({ as: 'planner' });
    const laborer = demo.db
      .all('labor-requirements')
      .find((row) => !row.text('start-at') && row.one('job-production-plan')?.text('status') === 'complete');
    const plan = laborer?.one('job-production-plan');
    const startAt = plan?.set({ 'start-time': '07:30' }).text('start-at');
    plan?.set({ 'start-time': null });
    const sheet = demo.db.add('time-sheets', { subject: kind === 'plan' ? plan : laborer });

    await visit(`/browse/time-sheets/${sheet.id}`);
    await user.type(await screen.findByRole('textbox', { name: 'Start: time' }), '7:30{Tab}');
    await user.type(screen.getByRole('textbox', { name: 'End: time' }), '3:30{Tab}');
    await user.click(screen.getByRole('button', { name: 'Save' }));

    await waitFor(() =>
      expect(sheet.many('time-sheet-line-items').map((item) => item.text('start-at'))).toEqual([startAt]),
    );
  },
);

test('the sheet of a plan that has a start only at the job site proposes the start that follows from it', async () => {
  const { user, demo, visit } = await startApp({ as: 'planner' });
  const { db } = demo;
  const plan = db.where('job-production-plans', { status: 'complete' }).find((row) => row.one('customer'));
  plan?.set({ 'start-time': null, 'explicit-job-site-start-time': '10:00' });
  const startAt = plan?.text('calculated-material-site-start-at');
  const sheet = db.add('time-sheets', { subject: plan });

  await visit(`/browse/time-sheets/${sheet.id}`);
  await user.click(await screen.findByRole('button', { name: 'Save' }));

  await waitFor(() =>
    expect(sheet.many('time-sheet-line-items').map((item) => item.text('start-at'))).toEqual([startAt]),
  );
});

test('a laborer who did not come is marked as a no-show instead of with hours, until somebody takes that back', async () => {
  const { user, sheet } = await openSheet('labor-requirements');
  const noShows = () => sheet?.many('time-sheet-no-shows') ?? [];

  await user.click(await screen.findByRole('button', { name: 'Mark as No-Show' }));
  await user.type(await screen.findByRole('textbox', { name: 'Reason' }), 'Car broke down');
  await user.click(within(screen.getByRole('dialog')).getByRole('button', { name: 'Mark as No-Show' }));

  await screen.findByText(/^Car broke down · /);
  expect(noShows()).toHaveLength(1);
  expect(sheet?.many('time-sheet-line-items')).toEqual([]);
  expect(screen.queryByRole('listitem', { name: 'Line item 1' })).toBeNull();

  await user.click(screen.getByRole('button', { name: 'Delete Time Sheet No Show' }));
  await user.click(await screen.findByRole('button', { name: 'Confirm Delete' }));
  await screen.findByRole('button', { name: 'Mark as No-Show' });
  expect(noShows()).toEqual([]);
});

test('Back does not return to a sheet that was just deleted', async () => {
  const { app, user, router } = await openSheet('labor-requirements');
  const { position } = app.use(RouterHistory);

  await user.click(await screen.findByRole('button', { name: 'Delete Time Sheet' }));
  await user.click(await screen.findByRole('button', { name: 'Confirm Delete' }));
  await waitFor(() => expect(router.current?.path).toBe('/browse'));
  expect(app.use(RouterHistory).position).toBe(position);
});

test('a sheet that somebody has submitted since the page was loaded is not deleted', async () => {
  const { user, demo, sheet } = await openSheet('labor-requirements');

  await user.click(await screen.findByRole('button', { name: 'Delete Time Sheet' }));
  sheet?.set({ status: 'submitted' });
  await user.click(await screen.findByRole('button', { name: 'Confirm Delete' }));

  await screen.findByText('The time sheet is now submitted. Nothing was changed.');
  expect(demo.db.all('time-sheets')).toContain(sheet);
});

test.each<[string, (line: Row) => unknown]>([
  ['longer', (line) => line.set({ 'end-at': line.db.calendar.minutesAfter(75, line.text('end-at')) })],
  ['fewer', (line) => line.remove()],
])(
  'hours that a colleague has made %s since the page was loaded are shown before they are approved',
  async (_, change) => {
    const { user, sheet } = await openSheet('labor-requirements');
    const lines = () => sheet?.many('time-sheet-line-items') ?? [];
    const approve = async () => {
      await user.click(await screen.findByRole('button', { name: 'Approve' }));
      await user.click(await screen.findByRole('button', { name: 'Approve Time Sheet' }));
    };
    await screen.findByRole('button', { name: 'Approve' });
    change(lines().at(-1) as Row);

    await approve();
    await screen.findByText(/^Somebody has changed these hours meanwhile, to .*min in all/);
    expect(sheet?.text('status')).toBe('editing');
    expect(screen.getAllByRole('listitem', { name: /^Line item/, hidden: true })).toHaveLength(
      lines().length,
    );

    await user.click(screen.getByRole('button', { name: 'Cancel' }));
    await approve();
    await waitFor(() => expect(sheet?.text('status')).toBe('approved'));
  },
);

test('a sheet that was approved while its form was open keeps the hours that were approved', async () => {
  const { user, sheet } = await openSheet('labor-requirements');
  const line = sheet?.many('time-sheet-line-items').at(-1);
  const approvedEnd = line?.text('end-at');

  await user.click(screen.getAllByRole('button', { name: /^Edit line item/ }).at(-1) ?? document.body);
  await user.clear(screen.getByRole('textbox', { name: 'End: time' }));
  await user.type(screen.getByRole('textbox', { name: 'End: time' }), '5:45');
  await user.type(screen.getByRole('textbox', { name: 'Notes' }), 'Until 5:45');
  sheet?.set({ status: 'approved' });
  await user.click(screen.getByRole('button', { name: 'Save' }));

  await screen.findByText('This time sheet was approved meanwhile, so it can no longer be changed.');
  expect(line?.text('end-at')).toBe(approvedEnd);
  expect(screen.queryByText(/5:45/)).toBeNull();
});

test('a sheet can be deleted right after the user has removed some of its hours', async () => {
  const { user, demo, sheet } = await openSheet('trucker-shift-sets');

  await user.click(screen.getByRole('button', { name: 'Remove line item 1' }));
  await user.click(screen.getByRole('button', { name: 'Save' }));
  await waitFor(() => expect(sheet?.many('time-sheet-line-items')).toHaveLength(1));
  await waitFor(() => expect(screen.queryByText('Unsaved changes')).toBeNull());

  await user.click(screen.getByRole('button', { name: 'Delete Time Sheet' }));
  await user.click(await screen.findByRole('button', { name: 'Confirm Delete' }));
  await waitFor(() => expect(demo.db.all('time-sheets')).not.toContain(sheet));
});
