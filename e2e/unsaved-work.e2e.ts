import type { Page } from '@playwright/test';
import { expect, test } from './harness/test';

// The plan form makes its cards near the view, and so all of them in a tall window.
test.use({ viewport: { width: 1280, height: 8000 } });

const CUSTOMER = '/browse/branches/1/customers/1';
const PLAN = `${CUSTOMER}/job-production-plans/1`;

/** Reloads, staying if the browser asks. Returns whether it asked. */
async function asksBeforeReloading(page: Page): Promise<boolean> {
  const outcome = new Promise<boolean>((resolve, reject) => {
    page.once('dialog', (dialog) => dialog.dismiss().then(() => resolve(true), reject));
    page.once('load', () => resolve(false));
  });

  await page.evaluate(() => void setTimeout(() => location.reload()));
  return outcome.finally(() => page.removeAllListeners('dialog'));
}

test('a note that is typed offline is stored once the network is back', async ({
  page,
  context,
  visit,
  demo,
}) => {
  await visit(`${PLAN}/edit`, { as: 'planner' });
  const notes = page.getByRole('textbox', { name: 'Notes', exact: true });

  await notes.fill('Bring the small roller.');
  await context.setOffline(true);
  await notes.blur();
  await expect(page.getByText('Not saved').first()).toBeVisible();
  expect(await asksBeforeReloading(page)).toBe(true);

  await context.setOffline(false);
  await page.goto(`/#${CUSTOMER}/job-sites`);
  await expect
    .poll(() => demo.db.get('job-production-plans', 1).text('notes'))
    .toBe('Bring the small roller.');
});

for (const width of [390, 1440]) {
  test(`a link that is pressed while a form saves waits for that save, ${width} pixels wide`, async ({
    page,
    visit,
    demo,
  }) => {
    await page.setViewportSize({ width, height: 900 });
    await visit(`${CUSTOMER}/job-sites/1/edit`, { as: 'planner' });
    const name = page.getByRole('textbox', { name: 'Name', exact: true });
    await name.fill('Elm Street West');

    async function saveAndLeave(fault: object) {
      demo.faults.add({ method: 'PATCH', delay: 500, times: 1, ...fault });
      await page.getByRole('button', { name: 'Save', exact: true }).click();
      await page.getByRole('link', { name: 'Home', exact: true }).filter({ visible: true }).click();
    }

    await saveAndLeave({ status: 422, detail: 'The site is locked' });
    await expect(page.getByText('The site is locked')).toBeVisible();
    await saveAndLeave({ drop: true });
    await expect(page.getByText(/could not be reached/)).toBeVisible();
    await expect(name).toHaveValue('Elm Street West');

    await saveAndLeave({});
    await expect(page).toHaveURL(/#\/browse$/);
    expect(demo.db.get('job-sites', 1).text('name')).toBe('Elm Street West');
  });
}

test('reloading asks first with a half-filled form, and not with an untouched one', async ({
  page,
  visit,
}) => {
  await visit(`${CUSTOMER}/job-production-plans/new`, { as: 'planner' });
  const [name, project] = [
    page.getByRole('textbox', { name: 'Job name' }),
    page.getByRole('combobox', { name: 'Project', exact: true }),
  ];

  await name.click();
  expect(await asksBeforeReloading(page)).toBe(false);

  await name.fill('Elm Street');
  expect(await asksBeforeReloading(page)).toBe(true);
  await expect(name).toHaveValue('Elm Street');

  await expect(project).not.toHaveText('Loading…');
  await project.focus();
  await page.keyboard.type('Ridge');
  await page.keyboard.press('Enter');
  await expect(project).toHaveText(/Ridge/);
});

test('no other site may frame the client', async ({ request }) => {
  for (const path of ['/', '/index.html'])
    expect((await request.get(path)).headers()['content-security-policy']).toBe("frame-ancestors 'self'");
});
