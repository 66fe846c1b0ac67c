import { expect, type Locator, type Page } from '@playwright/test';

/** The steps of journeys on a lineup's page. */
export function lineupPage(page: Page) {
  const click = (name: string | RegExp) =>
    page
      .getByRole('button', { name, exact: typeof name === 'string' })
      .first()
      .click();

  return {
    click,

    pick: async (select: string, option: string): Promise<void> => {
      await page.getByRole('combobox', { name: select }).click();
      await page.keyboard.type(option);
      await page.getByRole('option', { name: option }).first().click();
    },

    /** Narrows the page to one plan, and returns the rows of its shifts. */
    shiftsOf: async (plan: string): Promise<Locator> => {
      await page.getByRole('searchbox', { name: 'Job name or number' }).fill(plan);
      await expect(page.getByText(/^1 of \d+ plans/)).toBeVisible();
      return page.getByRole('list', { name: 'Shifts' }).getByRole('listitem');
    },

    choose: async (row: Locator, item: string): Promise<void> => {
      await row.getByRole('button', { name: 'More actions' }).click();
      await page.getByRole('menuitem', { name: item }).click();
    },

    figure: async (label: string) =>
      Number(
        await page
          .locator('dt', { hasText: label })
          .first()
          .locator('xpath=following-sibling::*[1]')
          .textContent(),
      ),
  };
}
