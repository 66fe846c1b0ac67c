import { addTender } from '@demo/domains/tenders/add-tender';
import { StartTimeCalculator } from '@features/plan-editing/trucking/start-time-calculator';
import { addDays } from '@lib/dates/day';
import { act, screen, waitFor } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { pickOption } from '@testing/pick-option';
import { startWithPlan } from '@testing/start-with-plan';
import { expect, test } from 'vitest';
import { JobSiteStartTime, StartDate, StartSite, StartTime } from './start-editors';

test("a night's work that reaches the job site after midnight is proposed for that day", async () => {
  const { show, user, plan, row } = await startWithPlan();
  row.set({ 'start-time': '23:55', 'start-site': 'MaterialSite|1' });
  show(<JobSiteStartTime plan={await plan.reload()} />);

  await user.click(screen.getByRole('button', { name: 'Set' }));
  await user.click(await screen.findByRole('button', { name: 'Update' }));

  await waitFor(() => expect(row.text('explicit-job-site-start-time')).toMatch(/^00:/));
  expect(row.text('explicit-job-site-start-on')).toBe(addDays(row.text('start-on'), 1));
});

test("a draft's new day takes along the job-site start that was set by hand", async () => {
  const { show, user, plan, row } = await startWithPlan();
  const day = row.text('start-on');
  row.set({ 'explicit-job-site-start-on': day, 'explicit-job-site-start-time': '07:00' });
  show(<StartDate plan={await plan.reload()} />);

  const input = screen.getByRole('textbox', { name: /Start date/ });
  await user.clear(input);
  await user.type(input, `${addDays(day, 3)}{Tab}`);

  await waitFor(() => expect(row.text('start-on')).toBe(addDays(day, 3)));
  expect(row.text('explicit-job-site-start-on')).toBe(addDays(day, 3));
});

test("a template's trucks and crew follow its new start time, also past midnight", async () => {
  const { show, user, demo, plan, row } = await startWithPlan();
  row.set({ 'is-template': true, 'template-name': 'Nights', 'start-on': null, 'start-time': '20:00' });
  const truck = demo.db.add('job-schedule-shifts', {
    job: row.one('zombie-job'),
    'start-at': '2026-05-06T20:10-05:00',
    'end-at': '2026-05-07T04:00-05:00',
  });
  const flagger = demo.db.add('labor-requirements', {
    'job-production-plan': row,
    'resource-classification': 1,
    'start-at': '2026-05-06T19:00-05:00',
  });
  show(<StartTime plan={await plan.reload()} />);

  const input = screen.getByRole('textbox', { name: /Start time/ });
  await user.clear(input);
  await user.type(input, '9:30p{Tab}');

  await waitFor(() => expect(new Date(flagger.text('start-at'))).toEqual(new Date('2026-05-06T20:30-05:00')));
  expect([truck.text('start-at'), truck.text('end-at')].map((at) => new Date(at))).toEqual([
    new Date('2026-05-06T21:40-05:00'),
    new Date('2026-05-07T05:30-05:00'),
  ]);
});

test('a new start site takes along a truck that was to begin at the former one, and names its trucker', async () => {
  const { app, show, user, demo, plan, row } = await startWithPlan();
  row.set({ status: 'approved', 'start-site': row.one('job-production-plan-material-sites.material-site') });
  const truck = demo.db.add('job-schedule-shifts', {
    job: row.one('zombie-job'),
    'start-site': row.one('start-site'),
  });
  addTender([truck], { seller: demo.db.get('truckers', 1), status: 'accepted' });
  show(<StartSite plan={await plan.reload({ include: 'start-site' })} />);

  const site = row.one('job-site');
  await pickOption(user, 'Start site', `${site?.text('name')} ${site?.text('address')}`);
  await waitFor(() => expect(truck.one('start-site')).toBe(site));
  expect(row.one('start-site')).toBe(site);
  await waitFor(() =>
    expect(flashTexts(app).join()).toContain('Already accepted: 1 shift (Maldonado Trucking).'),
  );
});

test('trucks for a job that begins at midnight start on the evening before', async () => {
  const { show, user, plan, row } = await startWithPlan();
  const day = row.text('start-on');
  row.set({ 'start-time': '00:00', 'explicit-job-site-start-time': '00:05' });
  const jobSiteStart = row.get('job-site-start-at');
  show(<StartTimeCalculator plan={await plan.reload()} />);

  await user.click(screen.getByRole('button', { name: 'Calculate' }));
  await user.click(await screen.findByRole('button', { name: /^Start at 11:\d\d PM CDT$/ }));

  await waitFor(() => expect(row.text('start-time')).toMatch(/^23:/));
  expect([row.text('start-on'), row.get('job-site-start-at')]).toEqual([addDays(day, -1), jobSiteStart]);
});

test('the start of the first truck follows the job when that is put off', async () => {
  const { show, user, demo, plan, row } = await startWithPlan();
  row.set({ 'start-time': '07:00', 'explicit-job-site-start-time': '08:00' });
  show(<StartTimeCalculator plan={await plan.reload()} />);
  await user.click(screen.getByRole('button', { name: 'Calculate' }));
  await screen.findByText(/first load at 8:00 AM/);

  demo.faults.add({ method: 'POST', status: 422, detail: 'No truck cycle', times: 1 });
  row.set({ 'explicit-job-site-start-time': '10:00' });
  await act(() => plan.reload());
  await screen.findByText(/No truck cycle/);
  expect(screen.queryByRole('button', { name: /^Start at/ })).toBeNull();

  await user.click(screen.getByRole('button', { name: 'Calculate' }));
  await screen.findByText(/first load at 10:00 AM/);
  await user.click(screen.getByRole('button', { name: /^Start at 9:/ }));

  await waitFor(() => expect(row.text('start-time')).toMatch(/^09:/));
});

test('a plan that starts at its job site does not move to the start of the first truck', async () => {
  const { show, user, plan, row } = await startWithPlan();
  row.set({ '_start-site': row.one('job-site')?.reference });
  show(<StartTimeCalculator plan={await plan.reload({ include: 'start-site' })} />);

  await user.click(screen.getByRole('button', { name: 'Calculate' }));
  await screen.findByText(/^The first truck starts at /);
  expect(screen.queryByRole('button', { name: /^Start at / })).toBeNull();
});

test("a plan's new day takes its shifts along, and a locked plan stays", async () => {
  const { show, user, demo, plan, row } = await startWithPlan();
  const day = row.text('start-on');
  const shift = demo.db.add('job-schedule-shifts', {
    job: row.one('zombie-job'),
    'start-at': row.text('start-at'),
  });
  const before = Date.parse(shift.text('start-at'));
  show(<StartDate plan={await plan.reload({ include: 'job-schedule-shifts' })} />);

  await user.click(await screen.findByRole('button', { name: 'Change start date' }));
  const [input] = await screen.findAllByRole('textbox', { name: /: date/ });
  if (!input) throw new Error('The dialog shows no day');
  await user.clear(input);
  await user.type(input, `${addDays(day, 3)}{Tab}`);
  await user.click(screen.getByRole('button', { name: 'Change Schedule' }));

  await waitFor(() => expect(row.text('start-on')).toBe(addDays(day, 3)));
  expect(Date.parse(shift.text('start-at'))).toBe(before + 3 * 86_400_000);

  row.set({ status: 'complete' });
  await plan.reload();
  await screen.findByText('The plan is complete.');
  row.set({ 'is-schedule-locked': true });
  await plan.reload();
  await screen.findByText('The schedule is locked.');
  expect(screen.queryByRole('button', { name: 'Change start date' })).toBeNull();
});

test('a new start at the job site takes along the shifts that begin there', async () => {
  const { show, demo, plan, row } = await startWithPlan();
  demo.db.add('job-schedule-shifts', { job: row.one('zombie-job'), 'start-at': row.text('start-at') });
  show(<JobSiteStartTime plan={await plan.reload({ include: 'job-schedule-shifts' })} />);

  await screen.findByRole('button', { name: 'Change job site start' });
  expect(screen.queryByRole('button', { name: 'Set' })).toBeNull();
});

test('a locked plan without a start time shows none, and not midnight', async () => {
  const { show, plan, row } = await startWithPlan();
  row.set({ 'start-time': null, 'is-schedule-locked': true });
  show(<StartTime plan={await plan.reload()} />);

  expect(await screen.findByRole('group', { name: 'Start time' })).toHaveTextContent(/Not set/);
});
