import type { Page } from '@playwright/test';

/** Clicks a listed page of the sidebar, whether its group starts folded or not. */
export async function openFromSidebar(page: Page, group: string, title: string): Promise<void> {
  const sidebar = page.getByRole('navigation', { name: 'Pages' });
  const heading = sidebar.getByRole('button', { name: group, exact: true });

  if ((await heading.getAttribute('aria-expanded')) === 'false') await heading.click();
  await sidebar.getByRole('list', { name: group }).getByRole('link', { name: title, exact: true }).click();
}
