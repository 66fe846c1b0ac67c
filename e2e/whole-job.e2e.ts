import { openFromSidebar } from './harness/open-from-sidebar';
import { expect, test } from './harness/test';
import { lineupPage } from './lineups/lineup-page';

const JOB = 'Quarry Road Binder';
const TICKETS = { 88_123: '21.4', 88_124: '20.6' };
const TONS = '42';
/** 3.5 hours at the customer's rate. */
const AMOUNT = '$439.04';
const PHONE = { width: 390, height: 844 };
const DESKTOP = { width: 1440, height: 900 };

test.use({
  actionTimeout: 30_000,
  geolocation: { latitude: 41.9, longitude: -88.3 },
  permissions: ['geolocation'],
});

test('one job goes from its bid to the invoice, through the hands of all who work on it', async ({
  page,
  visit,
  demo,
}) => {
  test.slow();
  const { db } = demo;
  const main = page.locator('main');
  const dialog = page.getByRole('dialog').last();
  const { pick } = lineupPage(page);
  const press = (name: string, scope = page.locator('body')) =>
    scope.getByRole('button', { name, exact: true }).first().click();
  const fill = (name: string, text: string, scope = dialog) =>
    scope.getByRole('textbox', { name, exact: true }).fill(text);
  const choose = async (select: string, option: string) => {
    await dialog.getByRole('combobox', { name: select, exact: true }).click();
    await expect(page.getByRole('option').first()).toBeVisible();
    await page.keyboard.type(option.split(' ')[0] ?? '');
    await page.getByRole('option', { name: option, exact: true }).click();
  };
  const follow = (name: string | RegExp) => main.getByRole('link', { name }).first().click();
  const goUpTo = (name: string) =>
    page.getByRole('navigation', { name: 'Breadcrumbs' }).getByRole('link', { name }).click();

  const trucker = db.get('truckers', 1).text('company-name');
  let driverName = '';

  await test.step('the planner bids a project and plans a day of it', async () => {
    await visit('/now', { as: 'planner' });
    await follow('Fox Valley Materials');
    await openFromSidebar(page, 'Planning', 'Projects');
    await follow('New Project');
    await fill('Name', 'Quarry Road', main);
    await pick('Developer', 'Riverbend');
    await press('Create', main);
    await expect(page.getByRole('heading', { name: 'Quarry Road' })).toBeVisible();

    await openFromSidebar(page, 'Planning', 'Revenue Items');
    await press('New Revenue Item');
    await fill('Description', 'Binder Course');
    await fill("Developer's quantity", '400');
    await choose('Unit', 'Ton');
    await dialog.getByText("Without a quantity, use the developer's").click();
    await fill('Price per unit', '30');
    await choose('Phase', 'New phase…');
    await fill('Phase name', 'Paving');
    await dialog.getByText("Estimate the developer's whole quantity").click();
    await press('Create', dialog);
    await expect(page.getByRole('heading', { name: 'Binder Course' })).toBeVisible();

    await press('Add Cost Items');
    await choose('Cost classification', 'Trucking (Direct Costs)');
    await choose('Unit', 'Hour');
    await fill('Cost per unit', '120');
    await fill('Quantity', '40');
    await press('Create', dialog);
    await expect(dialog).toBeHidden();

    await openFromSidebar(page, 'Planning', 'Revenue Item Planning');
    await press('Plan Binder Course on Jun 10');
    await dialog.getByRole('radio', { name: 'New plan' }).click();
    await dialog.getByRole('button', { name: /^Binder and Surface/ }).click();
    await fill('Share of the bid', '50');
    await press('Create', dialog);
    await expect(dialog).toBeHidden();

    await follow(/Orchard Street/);
    await follow('Edit');
    await fill('Job name', JOB, main);
    await main.getByRole('searchbox', { name: 'Find a setting' }).fill('cost code');
    await pick('Add a cost code', '900: Trucking');
    await press('Done');
    await press('Submit');
    await press('Submit Plan');
    await press('Approve');
    await press('Approve Plan');
    await expect(main.getByRole('list', { name: 'Activity' })).toContainText('Approved');
  });

  await test.step('operations lines up a trucker and dispatches', async () => {
    await visit('/now', { as: 'operations' });
    await follow('Fox Valley Materials');
    await openFromSidebar(page, 'Planning', 'Lineups');
    await main
      .getByRole('list')
      .filter({ hasText: 'Night' })
      .nth(0)
      .getByRole('link', { name: 'Day', exact: true })
      .click();
    await page.getByRole('checkbox', { name: new RegExp(`^Select ${JOB}`) }).check({ force: true });
    await press('Add to Lineup');
    await expect(page.getByRole('list', { name: 'Plans' })).toContainText(JOB);
    await page.getByRole('searchbox', { name: 'Job name or number' }).fill(JOB);

    const shifts = page.getByRole('list', { name: 'Shifts' });
    await expect(shifts).toHaveCount(1);
    await press('Assign', shifts);
    await pick('Trucker', trucker);
    await press('Assign', dialog);
    await press('Dispatch 1 shift');
    await expect(shifts.getByText('Offered')).toHaveCount(1);
  });

  await test.step('the trucker accepts and assigns a driver', async () => {
    await visit('/now', { as: 'trucker' });
    await follow(trucker);
    await openFromSidebar(page, 'Activity', 'Tenders');
    await follow(new RegExp(JOB));
    await press('Accept Tender');
    await press('Accept Tender', dialog);
    await expect(dialog).toBeHidden();
    await follow('Wed, Jun 10, 6:30 AM');
    await follow('Choose driver');
    const free = page.getByRole('list', { name: 'drivers' }).getByRole('button').first();
    driverName = await free.innerText();
    await free.click();
    await press('Update');
    await expect(page.getByRole('heading', { name: 'Assignment' })).toBeVisible();
  });

  await test.step('the driver works the shift on a phone', async () => {
    await page.setViewportSize(PHONE);
    const [driver] = db.where('users', { name: driverName });
    await visit('/now', { as: driver?.text('email-address') as `${string}@${string}` });
    const card = page.getByRole('article', { name: JOB });
    await press('Acknowledge', card);
    await press('Check In', card);
    await press('Check In', dialog);

    for (const [number, tons] of Object.entries(TICKETS)) {
      await press('New Ticket', card);
      await dialog.getByRole('combobox', { name: 'Material type' }).click();
      await page.getByRole('option').first().click();
      await dialog.getByLabel('Quantity').fill(tons);
      await dialog.getByLabel('Ticket number').fill(number);
      const chooser = page.waitForEvent('filechooser');
      await press('Add Photo', dialog);
      await (
        await chooser
      ).setFiles({ name: 'ticket.png', mimeType: 'image/png', buffer: await page.screenshot() });
      await press('Submit Ticket', dialog);
      await expect(dialog).toBeHidden();
    }

    await press('Check Out', card);
    await press('Enter Another Start', dialog);
    await fill('Start: time', '6:30');
    await fill('End: time', '10:00');
    await press('Create', dialog);
    await press('Submit Time Card', card);
    await expect(card.getByText('Card submitted')).toBeVisible();
    await expect(card.getByText(`2 tickets · ${TONS}.00 tons`)).toBeVisible();
  });

  await test.step('the planner sees the tons, accepts the tickets, approves the card and bills it', async () => {
    await page.setViewportSize(DESKTOP);
    await visit('/now', { as: 'planner' });
    await follow('Fox Valley Materials');
    await openFromSidebar(page, 'Reports', 'Monitor');
    await follow('Plan Monitoring');
    await pick('Plan', JOB);
    await expect(page.getByText('Delivered', { exact: true }).locator('+ *')).toHaveText(/^42 tons/);

    await follow('Open Plan');
    await main.getByRole('button', { name: /^Time Cards/ }).click();
    const worked = page.getByRole('row', { name: new RegExp(`^${driverName} 6:30 AM`) });
    await expect(worked).toContainText('Submitted');
    await main.getByRole('button', { name: /^Tickets/ }).click();
    await page.getByRole('radio', { name: 'All tickets' }).click();
    for (const number of Object.keys(TICKETS)) {
      await press(`Details of Ticket ${number}`);
      await press('Accept');
      await press('Accept Ticket');
      await expect(page.getByRole('row', { name: new RegExp(`^Details of Ticket ${number}`) })).toContainText(
        'Accepted',
      );
    }

    await expect(worked).toContainText(`${TONS}.00`);
    await press(driverName, page.getByRole('table', { name: 'Time cards' }));
    await press('Approve');
    await expect(page.getByRole('button', { name: 'Audit' })).toBeVisible();
    await press('Allocate Cost Codes');
    await pick('Add a cost code', '900: Trucking');
    await press('Save', dialog);
    await expect(dialog).toBeHidden();

    await goUpTo('Fox Valley Materials');
    await openFromSidebar(page, 'Billing', 'Invoices');
    await follow('Generate Invoices');
    await press('Generate Invoices');
    await expect(page.getByText('Processing')).toBeVisible();
    demo.finishWork();
    await expect(page.getByText('Invoices were successfully generated.')).toBeVisible();
  });

  await test.step('the customer batches its invoice', async () => {
    await visit('/now', { as: 'customer' });
    await follow('Tri-Cities Paving');
    await openFromSidebar(page, 'Billing', 'Invoices');
    await follow('New Batch');
    await page
      .getByRole('checkbox', { name: /^Select invoice/ })
      .first()
      .check({ force: true });
    await press('Create Batch');
    await expect(page.getByRole('heading', { name: /^Invoice Batch #/ })).toBeVisible();
    await page.getByRole('table', { name: 'Invoices' }).getByRole('link').click();
    await expect(page.getByRole('row', { name: `3.50 $125.44 ${AMOUNT}` })).toBeVisible();

    await goUpTo('Tri-Cities Paving');
    await openFromSidebar(page, 'Reports', 'Daily Cost');
    await main.getByRole('combobox', { name: 'Dates' }).click();
    await press('Today', dialog);
    await main.getByRole('searchbox').fill(JOB);
    await expect(
      page.getByRole('row', { name: `Approved 2 ${TONS} 3.5 3.5 $125.44 ${AMOUNT}` }),
    ).toBeVisible();
  });

  await test.step('the planner finds the same on the driver day, the plan and the project', async () => {
    await visit('/now', { as: 'planner' });
    await follow('Fox Valley Materials');
    await openFromSidebar(page, 'Activity', 'Driver Days');
    await main.getByRole('searchbox', { name: 'Job Name or Number' }).fill(JOB);
    await follow(driverName);
    await expect(main).toContainText('3h, 30min');
    await page.getByRole('tab', { name: 'Tickets' }).click();
    for (const [number, tons] of Object.entries(TICKETS))
      await expect(page.getByRole('row', { name: `Accepted No ${number} ${tons}0 Ton` })).toBeVisible();

    await goUpTo('Fox Valley Materials');
    await openFromSidebar(page, 'Planning', 'Projects');
    await follow(/Quarry Road/);
    await openFromSidebar(page, 'Planning', 'Revenue Item Planning');
    await press('Rebuild Actuals');
    await expect(main).toContainText(`${TONS} tons`);
    await expect(main).toContainText('358 tons');

    await follow(new RegExp(JOB));
    await main.getByRole('button', { name: /^Time Cards/ }).click();
    await expect(page.getByRole('row', { name: `3.50 ${TONS}.00 2 3.50 Invoiced` })).toBeVisible();
    await press('Trucking Actuals');
    await expect(page.getByRole('table', { name: 'Trucking actuals' })).toContainText(AMOUNT);

    await goUpTo('Fox Valley Materials');
    await openFromSidebar(page, 'Planning', 'Projects');
    await follow(/Quarry Road/);
    for (const amount of ['$1,260.00', AMOUNT, '$820.96'])
      await expect(main.getByRole('definition').filter({ hasText: amount })).toBeVisible();

    await openFromSidebar(page, 'Reports', 'Cost Item Actuals');
    await page.getByRole('button', { name: 'Load Link' }).hover();
    await expect(page.getByRole('link', { name: `${driverName} (Time Card)` })).toBeVisible();
  });
});
