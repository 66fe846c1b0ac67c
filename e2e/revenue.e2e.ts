import { formatCurrency } from '@lib/numbers/format-number';
import { sumBy } from '@lib/numbers/statistics';
import { openFromSidebar } from './harness/open-from-sidebar';
import { expect, test } from './harness/test';

const TRUCKER = '/browse/branches/1/truckers/1';

test("a customer's daily cost and a trucker's revenue agree with the time cards", async ({
  page,
  visit,
  demo: { db },
}) => {
  const { calendar } = db;
  const figure = (label: string) => page.locator('dt', { hasText: new RegExp(`^${label}$`) }).locator('+ dd');
  const cardsOf = (side: 'customer' | 'trucker', isIncluded: (day: string) => boolean) =>
    db
      .all('time-cards')
      .filter((card) => card.one(side)?.id === '1' && isIncluded(calendar.dayOf(card.text('start-at'))));

  await visit('/browse/branches/1/customers/1', { as: 'customer' });
  await openFromSidebar(page, 'Reports', 'Daily Cost');
  const yesterdays = cardsOf('customer', (day) => day === calendar.day(-1));
  await expect(figure('Customer Amount')).toHaveText(
    formatCurrency(sumBy(yesterdays, (card) => card.number('revenue-amount'))),
  );

  await visit(`${TRUCKER}/monitor`, { as: 'trucker' });
  const directory = page.getByRole('navigation', { name: 'Page directory' });
  await directory.getByRole('link', { name: 'Driver Revenue' }).click();
  await expect(page.getByRole('table', { name: 'Driver Days' })).toBeVisible();

  const period = new URLSearchParams({ startDate: calendar.day(-7), endDate: calendar.day(-1) });
  const lastWeeks = cardsOf('trucker', (day) => calendar.day(-7) <= day && day <= calendar.day(-1));
  const shortfall = db.add('service-type-unit-of-measure-quantities', {
    quantifies: lastWeeks[0],
    'service-type-unit-of-measure': db.where('service-type-unit-of-measures', {
      name: 'Shortfall Broker Amount',
    })[0],
    'amount-broker': 150,
  });
  const total = formatCurrency(sumBy(lastWeeks, (card) => card.number('broker-amount')));

  for (const report of ['driver-revenue-report', 'vehicle-revenue-report']) {
    await visit(`${TRUCKER}/monitor/${report}?${period}`);
    await expect(figure('Shortfall')).toHaveText(formatCurrency(shortfall.number('amount-broker')));
    await expect(figure('Total')).toHaveText(total);
    await expect(page.locator('tfoot')).toContainText(total);
  }
});
