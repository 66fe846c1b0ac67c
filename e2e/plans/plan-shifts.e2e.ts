import { addPlan } from '@demo/domains/plans/add-plan';
import { expect, test } from '../harness/test';

// The plan form makes its cards near the view, and so all of them in a tall window.
test.use({ viewport: { width: 1280, height: 8000 } });

const PLANS = '/browse/branches/1/customers/1/job-production-plans';

test('shifts are added, one is cancelled, and the rest are rebuilt from the demand', async ({
  page,
  visit,
  demo,
}) => {
  const plan = addPlan(demo.db.get('job-sites', 1), {
    'start-on': demo.db.calendar.day(20),
    'start-time': '07:00',
  });
  const rows = page.getByRole('list', { name: 'Shifts' }).getByRole('listitem');
  await visit(`${PLANS}/${plan.id}/edit?search=shifts`, { as: 'planner' });

  await page.getByRole('button', { name: 'Add Shifts' }).click();
  await page.getByRole('textbox', { name: 'Number of shifts' }).fill('3');
  await page.getByRole('textbox', { name: 'Between groups' }).fill('15');
  await page.getByRole('button', { name: 'Add 3 Shifts' }).click();
  await expect(rows).toHaveText([/7:00 AM/, /7:15 AM/, /7:30 AM/]);

  await rows.nth(1).getByRole('button', { name: 'More actions' }).click();
  await page.getByRole('menuitem', { name: 'Cancel Shift' }).click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Cancel shift' }).click();
  await expect.poll(() => plan.many('job-schedule-shifts').length).toBe(2);

  await page.reload();
  await expect(rows).toHaveText([/7:00 AM/, /7:30 AM/]);

  await page.getByText('Select all').click();
  await page.getByRole('textbox', { name: 'Minutes to move by' }).fill('-10');
  await page.getByRole('button', { name: 'Move', exact: true }).click();
  await expect(page.getByText('Select all')).toBeVisible();
  await expect(rows).toHaveText([/^[^→]*6:50 AM[^→]*$/, /7:20 AM/]);

  await page.getByRole('button', { name: 'Build Shifts from Demand' }).click();
  await page.getByRole('button', { name: /^Build \d+ Shifts$/ }).click();
  await expect(page.getByText('in balance')).toBeVisible();
});

test('a plan takes its start from the calculator, gets a lineup, and has a shift rescheduled', async ({
  page,
  visit,
  demo,
}) => {
  const { db } = demo;
  const plan = addPlan(db.get('job-sites', 1), {
    'start-on': db.calendar.day(20),
    'start-time': '05:00',
    'explicit-job-site-start-time': '08:00',
  });
  const shift = db.add('job-schedule-shifts', {
    job: plan.one('zombie-job'),
    'start-at': db.calendar.at(20, '07:00'),
  });
  await visit(`${PLANS}/${plan.id}/edit`, { as: 'planner' });

  await page.getByRole('button', { name: 'Calculate', exact: true }).click();
  await page.getByRole('button', { name: /^Start at 7:\d\d AM$/ }).click();
  // The plan has a shift, which can go along.
  const change = page.getByRole('dialog', { name: 'Change Schedule' });
  await change.getByText('Move trucker shifts too').click();
  await change.getByRole('button', { name: 'Change Schedule' }).click();
  await expect.poll(() => plan.text('start-time')).toMatch(/^07:/);
  expect(Date.parse(shift.text('start-at'))).toBe(Date.parse(db.calendar.at(20, '07:00')));

  await page.getByRole('textbox', { name: 'Name of a new lineup' }).fill('North crews');
  await page.getByRole('button', { name: 'Create Lineup' }).click();
  await expect(page.getByText('This plan is on it.')).toBeVisible();
  expect(plan.one('lineup-job-production-plan.lineup')?.text('name')).toBe('North crews');

  const row = page.getByRole('list', { name: 'Shifts' }).getByRole('listitem');
  await row.getByRole('button', { name: 'More actions' }).click();
  await page.getByRole('menuitem', { name: 'Reschedule' }).click();
  await page.getByRole('button', { name: 'Reschedule' }).click();
  await expect(page.getByText('Choose another start.').first()).toBeVisible();
  await page.getByRole('dialog').getByText('PM', { exact: true }).click();
  await page.getByRole('button', { name: 'Reschedule' }).click();
  await expect(row).toHaveText(/7:00 PM/);
  expect(Date.parse(shift.text('start-at'))).toBe(Date.parse(db.calendar.at(20, '19:00')));
});

test('a typed start falls on the day of its plan or in the night beside it, on a phone and on a desktop', async ({
  page,
  visit,
  demo,
}) => {
  const { db } = demo;
  const planAt = (time: string) =>
    addPlan(db.get('job-sites', 1), { 'start-on': ownDay, 'start-time': time });
  const ownDay = db.calendar.day(20);
  const [dayBefore, dayAfter] = [db.calendar.day(19), db.calendar.day(21)];

  for (const [start, typed] of [
    [
      '07:00',
      [
        ['6:30', ownDay, '06:30 AM'],
        ['12:30', ownDay, '12:30 PM'],
        ['2', ownDay, '02:00 PM'],
        ['8p', ownDay, '08:00 PM'],
        ['430', ownDay, '04:30 AM'],
        ['8', ownDay, '08:00 AM'],
      ],
    ],
    [
      '20:00',
      [
        ['7', ownDay, '07:00 PM'],
        ['12:30', dayAfter, '12:30 AM'],
        ['2:30a', dayAfter, '02:30 AM'],
      ],
    ],
    [
      '02:00',
      [
        ['11:30', dayBefore, '11:30 PM'],
        ['1:15', ownDay, '01:15 AM'],
        ['6', ownDay, '06:00 AM'],
      ],
    ],
  ] as const) {
    await visit(`${PLANS}/${planAt(start).id}/edit?search=shifts`, { as: 'planner' });
    await page.getByRole('button', { name: 'Add Shifts' }).click();
    const field = page.getByRole('group', { name: 'First start' });
    const time = field.getByRole('textbox', { name: 'time' });
    const asOpened = `${await time.inputValue()}${start < '12:00' ? 'a' : 'p'}`;

    for (const width of [390, 1440]) {
      await page.setViewportSize({ width, height: 8000 });

      for (const [text, day, readAs] of typed) {
        await time.fill(text);
        await time.press('Tab');
        await expect(field.getByRole('textbox', { name: 'date' })).toHaveValue(day);
        await expect(time).toHaveValue(readAs.slice(0, 5));
        await expect(field.getByRole('radio', { name: readAs.slice(6) })).toBeChecked();

        await time.fill(asOpened);
        await time.press('Tab');
      }
    }
  }
});
