import { addPlan } from '@demo/domains/plans/add-plan';
import { expect, test } from '../harness/test';

// The plan form makes its cards near the view, and so all of them in a tall window.
test.use({ viewport: { width: 1280, height: 8000 } });

const PLANS = '/browse/branches/1/customers/1/job-production-plans';

test('a planner copies a crew from another plan and adds to it', async ({ page, visit, demo }) => {
  const source = demo.db.get('job-production-plans', 1).set({ 'job-name': 'Alder Loop' });
  const plan = addPlan(demo.db.get('job-sites', 1), { 'start-on': demo.db.calendar.day(60) });
  const laborCount = source.many('labor-requirements').length;

  const choose = async (name: string, option: string) => {
    await page.getByRole('combobox', { name }).last().click();
    await page.getByRole('option', { name: option }).first().click();
  };
  const labor = page.getByRole('list', { name: 'Labor requirements' }).getByRole('listitem');
  const equipment = page.getByRole('list', { name: 'Equipment requirements' }).getByRole('listitem');

  await visit(`${PLANS}/${plan.id}/edit?s=crew_and_equipment`, { as: 'planner' });
  await page.getByText('Manage the crew and equipment').click();

  await page.getByRole('button', { name: 'Copy from Another Plan' }).click();
  await page.getByRole('radio', { name: 'Search' }).click();
  await page.getByRole('searchbox', { name: 'Job name or number' }).fill('Alder Loop');
  await page.getByRole('button', { name: 'Alder Loop' }).click();
  await page.getByRole('button', { name: /^Copy \d+ Requirements/ }).click();
  await expect(page.getByText('Crew copied.')).toBeVisible();

  await page.getByRole('button', { name: 'Add Labor' }).click();
  await choose('Classification', 'Foreman');
  await page.getByRole('button', { name: 'Add Unassigned' }).click();
  await expect(page.getByText(`The plan has ${laborCount + 1} labor requirements.`)).toBeVisible();
  await page.getByRole('button', { name: 'Done' }).last().click();

  const added = plan.many('labor-requirements').at(-1);
  await choose('Assigned as Foreman', '');
  await expect.poll(() => added?.one('resource')?.id).toBeTruthy();

  await page.getByRole('button', { name: 'Details of Foreman' }).last().click();
  await page.getByRole('textbox', { name: 'Note', exact: true }).fill('Night handover');
  await page.getByRole('textbox', { name: 'End', exact: true }).fill('04:45');
  await page.keyboard.press('Enter');
  await expect(labor.filter({ hasText: '4:45' })).toHaveCount(1);

  await page.reload();
  await expect(labor).toHaveCount(laborCount + 1);
  await expect(labor.filter({ hasText: /4:45.*Night handover/ })).toHaveCount(1);
  await expect(equipment.filter({ hasText: 'Run by' })).toHaveCount(
    source.many('equipment-requirements').length,
  );
});
