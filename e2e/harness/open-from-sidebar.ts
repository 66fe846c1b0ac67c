import { expect, type Page } from '@playwright/test';

/** Clicks a listed page of the sidebar, whether its group starts folded or not. */
export async function openFromSidebar(page: Page, group: string, title: string): Promise<void> {
  const sidebar = page.getByRole('navigation', { name: 'Pages' });
  const heading = sidebar.getByRole('button', { name: group, exact: true });

  const link = sidebar.getByRole('list', { name: group }).getByRole('link', { name: title, exact: true });

  // Just after a move, the sidebar may still be that of the organization that was left.
  await expect(async () => {
    if ((await heading.getAttribute('aria-expanded')) === 'false') await heading.click();
    await link.click({ timeout: 5000 });
  }).toPass({ timeout: 60_000 });
}
