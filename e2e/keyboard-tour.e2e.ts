import type { Page } from '@playwright/test';
import { expect, test } from './harness/test';

const MOST_TABS = 80;

/** Returns the focused element's name for a screen reader, or nothing if no element has the focus. */
function focusedName(page: Page): Promise<string> {
  return page.evaluate(() => {
    const element = document.activeElement as HTMLInputElement | null;
    if (!element || element === document.body) return '';

    const label =
      document.getElementById(element.getAttribute('aria-labelledby') ?? '') ?? element.labels?.[0];
    return (element.getAttribute('aria-label') ?? label?.textContent ?? element.textContent).trim();
  });
}

test('the first tour can be taken by keyboard alone, and the focus is never lost', async ({
  page,
  visit,
  demo,
}) => {
  test.slow();

  async function tabTo(name: string | RegExp) {
    for (let tabs = 0; tabs < MOST_TABS; tabs++) {
      const focused = await focusedName(page);
      if (typeof name === 'string' ? focused === name : name.test(focused)) return;
      await page.keyboard.press('Tab');
    }
    throw new Error(`${MOST_TABS} tabs did not lead to ${name}, but to ${await focusedName(page)}`);
  }

  async function press(name: string | RegExp) {
    await tabTo(name);
    await page.keyboard.press('Enter');
    await expect.poll(() => focusedName(page)).not.toBe('');
  }

  async function pick(field: string, text: string) {
    await tabTo(field);
    await page.keyboard.type(text);
    await page.getByRole('option', { name: text }).first().waitFor();
    await page.keyboard.press('Enter');
    await expect(page.getByRole('option')).toHaveCount(0);
  }

  async function fill(field: string | RegExp, text: string) {
    await tabTo(field);
    await page.keyboard.type(text);
  }

  const heading = (name: string) => expect(page.getByRole('heading', { name }).first()).toBeVisible();

  await test.step('open a plan, and come back', async () => {
    await visit('/browse', { as: 'planner' });
    await heading('Home');
    await press('Skip to content');
    await press('Tri-Cities Paving');
    await heading('Tri-Cities Paving');
    await press('Plans');
    await heading('Plans');
    await press('Ridge Road Widening');
    await heading('Ridge Road Widening');
    await page.goBack();
    await heading('Plans');
  });

  await test.step('create one of its own', async () => {
    await press('New Plan');
    await heading('New Plan');
    await pick('Project', 'Ridge Road Widening');
    await pick('Job site', 'Ridge Road');
    await fill('Start time', '7');
    await press('Add Material');
    await pick('Material site', 'Elgin');
    await pick('Material', 'N50');
    await press('Create Plan');
    await expect(page.getByRole('heading', { name: 'Planning', exact: true })).toBeInViewport();
  });

  await test.step('add a segment, and see how many trucks it takes', async () => {
    await press('Add Segment');
    await fill('Quantity', '500');
    await fill(/^Rate/, '150');
    await fill(/^Driving/, '20');
    await press('Create');
    await expect(page.getByRole('list', { name: 'Segments' }).getByRole('listitem')).toHaveCount(1);
    await expect(page.getByRole('dialog')).toHaveCount(0);
    await expect.poll(() => focusedName(page)).toBe('Add Segment');
  });

  await test.step('submit and approve it', async () => {
    await page.keyboard.press('Control+Home');
    await page.getByRole('searchbox', { name: 'Find a setting' }).focus();
    await press('Done');
    await press('Submit');
    await press('Submit Plan');
    await press('Approve');
    await press('Approve Plan');
    await expect(page.getByText('Approved', { exact: true }).first()).toBeVisible();
  });

  await test.step('find it on the board, and carry it to another day', async () => {
    const days = () =>
      demo.db
        .all('job-production-plans')
        .map((plan) => plan.text('start-on'))
        .join();
    const before = days();

    await press(/^Planning Board$/);
    await heading('Planning Board');
    await tabTo(/^Pick up .*Ridge Road/);
    await page.keyboard.press('Enter');
    while (!(await page.locator('[data-drag-hint]').allTextContents()).join().includes('Move to'))
      await page.keyboard.press('ArrowRight');
    await page.keyboard.press('Enter');
    await expect.poll(() => focusedName(page)).toMatch(/^Move an? .*plan.*\?$/);
    await press('Move Plan');

    await expect.poll(() => focusedName(page)).toMatch(/^Pick up .*Ridge Road/);
    await expect.poll(days).not.toBe(before);
  });
});
