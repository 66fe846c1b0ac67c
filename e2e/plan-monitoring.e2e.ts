import { haul } from '@demo/domains/tickets/tickets.seed';
import { LIVE_PLAN_NAME, livePlanOf } from '@demo/domains/truck-movements/live-plan';
import type { Page } from '@playwright/test';
import { hurry } from './harness/hurry';
import { expect, test } from './harness/test';

// The server may send less than was asked for.
test.use({ pageCap: 10 });

/** Drags across a shape, from one share of its width to another. */
async function drag(page: Page, name: string, from: number, to: number) {
  const shape = page.getByRole('slider', { name, exact: true });
  await shape.scrollIntoViewIfNeeded();
  const { x = 0, y = 0, width = 0 } = (await shape.boundingBox()) ?? {};

  await page.mouse.move(x + width * from, y + 40);
  await page.mouse.down();
  await page.mouse.move(x + width * to, y + 40, { steps: 3 });
  await page.mouse.up();
}

test('a customer marks what held the work up, and nothing is lost to a refusal or a dropped poll', async ({
  page,
  visit,
  demo,
}) => {
  const plan = livePlanOf(demo.db);
  const recorded = (description: string) =>
    plan.many('incidents').find((row) => row.text('description').startsWith(description));

  await page.addInitScript(hurry, { 60_000: 2000 });
  await visit(`/browse/branches/1/customers/1/monitor/job-production-plan-monitoring?planId=${plan.id}`, {
    as: 'customer',
  });
  await expect(page.getByRole('heading', { name: LIVE_PLAN_NAME })).toBeVisible();

  const range = page.getByRole('region', { name: 'Marked range' });
  const record = range.getByRole('button', { name: 'Record Production Incident' });
  const incidents = page.getByRole('list', { name: 'Incidents' });

  await drag(page, 'Time', 0.2, 0.1);
  await expect(range).toBeHidden();

  await drag(page, 'Time', 0.1, 0.2);
  const minutes = Number(/(\d+) min/.exec(await range.innerText())?.[1]);
  await page.getByRole('slider', { name: 'End of the range' }).press('Shift+ArrowRight');

  demo.faults.add({
    method: 'POST',
    path: '/v1/production-incidents',
    status: 422,
    detail: 'Not now',
    times: 1,
  });
  await record.click();
  await expect(page.getByText('Not now')).toBeVisible();
  await expect(page.getByText('was added to the plan')).toBeHidden();
  await record.click();
  await expect(incidents).toContainText('Created via plan monitoring chart.');
  expect(recorded('Created via')?.number('net-impact-minutes')).toBe(minutes + 15);

  const detected = page.getByText('Detected slowdowns').locator('..').getByRole('button');
  await detected.first().click();
  await record.click();
  await expect(incidents).toContainText('Created from detected production incident.');

  await page.reload();
  await expect(incidents.getByText(/^Created (via|from)/)).toHaveCount(2);

  demo.faults.add({ path: '/v1/material-transactions', drop: true, times: 1 });
  plan.many('material-transactions').at(-1)?.set({ 'ticket-number': 'CORRECTED' });
  await expect(page.getByText('These figures may be out of date')).toBeVisible();
  await expect(page.getByRole('table', { name: 'Tickets' })).toContainText('CORRECTED');
  await expect(page.getByText('These figures may be out of date')).toBeHidden();
});

test('a planner follows the day, tries out its trucks, and looks back on how it went', async ({
  page,
  visit,
  demo,
}) => {
  const { db } = demo;
  const livePlan = livePlanOf(db);
  const figure = (label: string) => page.getByText(label, { exact: true }).locator('+ *').first();

  await test.step('a new load reaches every figure without a full load', async () => {
    await page.addInitScript(hurry, { 60_000: 2000 });
    await visit('/browse/branches/1/monitor/job-production-plan-monitoring', { as: 'planner' });
    await page.getByRole('combobox', { name: 'Plan' }).click();
    await page.getByRole('option', { name: LIVE_PLAN_NAME }).click();
    await expect(page.getByRole('heading', { name: LIVE_PLAN_NAME })).toBeVisible();
    const delivered = await figure('Delivered').innerText();
    const readOut = page.getByRole('slider', { name: 'Time', exact: true });
    const loads = Number(await readOut.getAttribute('aria-valuemax'));

    const last = livePlan.many('material-transactions').at(-1);
    const [materialSite, materialType] = [last?.one('material-site'), last?.one('material-type')];
    const [shift] = livePlan.many('job-schedule-shifts.tender-job-schedule-shifts');
    if (!materialSite || !materialType || !shift) throw new Error('The live plan has no loads');
    const load = { at: db.calendar.now, tons: 20, ticketNumber: 999_001, status: 'accepted' };
    haul({ ...load, materialSite, materialType }, livePlan, shift, undefined);

    await expect(page.getByRole('table', { name: 'Tickets' })).toContainText('999001');
    await expect(figure('Delivered')).not.toHaveText(delivered);
    await expect(readOut).toHaveAttribute('aria-valuemax', String(loads + 1));
    const fullLoads = demo.requests.filter(({ address }) =>
      /job-production-plans\?(.*&)?include=[^&]*material-transactions/.test(address),
    );
    expect(fullLoads).toHaveLength(1);
  });

  await test.step('a truck shows its path, and the projection follows what is tried out', async () => {
    const path = page.getByRole('region', { name: 'Trucks and sites' }).locator('.leaflet-overlay-pane path');
    await expect(path).toHaveCount(0);
    await page.getByRole('list', { name: 'Trucks' }).getByRole('button').nth(1).click();
    await expect(path.first()).toBeVisible();

    await page.getByRole('tab', { name: 'Projection' }).click();
    const projected = async () => Number((await figure('Loads to Come').innerText()).trim());
    const all = await projected();
    await page.getByRole('textbox', { name: 'Cut-off time' }).fill('12:00 PM');
    await page.getByRole('textbox', { name: 'Cut-off time' }).press('Tab');
    await expect.poll(projected).toBeLessThan(all);
    const untilNoon = await projected();
    await page.getByRole('group', { name: 'Trucks that go on hauling' }).getByText(/\w/).nth(1).click();
    await expect.poll(projected).toBeLessThan(untilNoon);
  });

  await test.step('longer driving takes more trucks, and leaving drops what was tried', async () => {
    const plan = db
      .all('job-production-plans')
      .find(
        (row) => row.text('status') === 'approved' && row.one('customer')?.id === '1' && row !== livePlan,
      );
    const driving = plan?.number('driving-minutes-per-cycle');
    const address = `/browse/branches/1/customers/1/job-production-plans/${plan?.id}?openCards=truck_balance_section`;
    await visit(address);
    const input = page.getByLabel('Driving').first();
    await expect(input).toHaveValue(String(driving));
    const best = async () => Number(await figure('Best Truck Count').innerText());
    const before = await best();

    await input.fill('240');
    await expect.poll(best).toBeGreaterThan(before);
    await visit('/browse/branches/1/monitor');
    await expect(page.getByRole('heading', { name: 'Monitor', exact: true })).toBeVisible();
    await visit(address);
    await expect(input).toHaveValue(String(driving));
    expect(plan?.number('driving-minutes-per-cycle')).toBe(driving);
  });

  await test.step('a finished day is zoomed into and played', async () => {
    const plan = db
      .all('job-production-plans')
      .find((row) => row.text('status') === 'complete' && row.one('customer')?.id === '1');
    await visit(
      `/browse/branches/1/customers/1/job-production-plans/${plan?.id}?openCards=production_analysis_section`,
    );
    const start = page.getByRole('slider', { name: 'Start of the selection' });
    const from = await start.getAttribute('aria-valuetext');
    await start.press('Shift+ArrowRight');
    await expect(start).not.toHaveAttribute('aria-valuetext', from ?? '');

    await page.getByRole('button', { name: 'Play the Day' }).click();
    await expect(page.getByText(/^[1-9]\d* trips?$/).first()).toBeVisible();
    await page.getByRole('button', { name: 'Pause' }).click();
  });

  await test.step('the reports tell who planned late, and what is to be tested', async () => {
    await visit('/browse/branches/1/monitor/planning-lead-time');
    await page.getByRole('combobox', { name: 'Dates' }).click();
    await page.getByText('Last 1 week').click();
    await expect(page.getByRole('table', { name: 'Plans' }).getByText('Late').nth(2)).toBeVisible();
    await page
      .getByRole('button', { name: /History of/ })
      .first()
      .click();
    await expect(page.getByRole('table', { name: /^History of/ })).toContainText('Submitted');

    await visit('/browse/branches/1/quality-control-requirements?groupings=qcType');
    const cores = page.getByRole('table', { name: 'Cores' });
    await cores
      .getByRole('button', { name: /^Edit Note/ })
      .first()
      .click();
    await page.getByRole('textbox', { name: 'Note' }).fill('One at each joint <b>');
    await page.getByRole('button', { name: 'Save' }).click();
    await expect(cores).toContainText('One at each joint <b>');
  });
});

test('operations run the day on the wall, and the address keeps what they hid', async ({
  page,
  visit,
  demo,
}) => {
  await page.addInitScript(hurry, { 60_000: 2000 });
  await visit('/browse/branches/1/job-production-plans/slide-show?slideShowTimeoutSecs=1', {
    as: 'operations',
  });
  const hide = page.getByRole('button', { name: `Hide ${LIVE_PLAN_NAME}` });
  await hide.click();
  await expect(page).toHaveURL(/hiddenPlanIds/);
  await page.reload();
  await expect(page.getByRole('button', { name: 'Show 1 Hidden Plan' })).toBeVisible();
  await expect(hide).toBeHidden();

  await page.getByRole('button', { name: 'Start Slide Show' }).click();
  await expect(page.getByText(/^2 of/)).toBeVisible();
  await expect(page.getByRole('navigation').first()).toBeHidden();

  await visit('/browse/branches/1/monitor');
  await expect(page.getByRole('heading', { name: 'Monitor', exact: true })).toBeVisible();
  await expect(page.getByRole('navigation').first()).toBeVisible();
  const followUps = () =>
    demo.requests.filter(({ address }) => /plans|incidents|transactions/.test(address)).length;
  const count = followUps();
  await page.waitForTimeout(3000);
  expect(followUps()).toBe(count);
});
