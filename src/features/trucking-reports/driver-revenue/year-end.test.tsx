import { addHistory } from '@demo/domains/reports/add-history';
import { formatCurrency } from '@lib/numbers/format-number';
import { sumBy } from '@lib/numbers/statistics';
import { screen, waitFor } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

/** Each report with the value that its table must show, and how that is written. */
const REPORTS = [
  ['monitor/driver-revenue-report', 'Total', (amount: number) => formatCurrency(amount)],
  ['monitor/classification-spend', 'Cost', (amount: number) => formatCurrency(amount).replace(/\.\d+$/, '')],
  ['invoices/time-card-report', 'Amount', (amount: number) => formatCurrency(amount)],
] as const;

test('what truckers earned is the same in every report, for December, across New Year and after a correction', async () => {
  const { demo, visit } = await startApp({
    as: 'planner',
    at: '/browse',
    prepare: ({ db }) => addHistory(db),
  });
  const { db } = demo;

  async function expectAgreement(firstDay: string, lastDay: string) {
    const cards = db.where('time-cards', { broker: 1 }).filter((card) => {
      const day = db.calendar.dayOf(card.text('start-at'));
      return firstDay <= day && day <= lastDay;
    });
    const amount = sumBy(cards, (card) => card.number('broker-amount'));
    expect(amount).toBeGreaterThan(0);

    for (const [page, figure, format] of REPORTS) {
      const period = ['startDate', 'startOn', 'start-on'].map((key) => `${key}=${firstDay}`);
      const end = ['endDate', 'endOn', 'end-on'].map((key) => `${key}=${lastDay}`);
      await visit(`/browse/branches/1/${page}?${[...period, ...end].join('&')}`);
      await waitFor(() =>
        expect(screen.getByText(figure, { selector: 'dt' }).nextSibling).toHaveTextContent(format(amount)),
      );
    }

    return cards;
  }

  await expectAgreement('2025-12-01', '2025-12-31');
  const [card] = await expectAgreement('2025-12-29', '2026-01-04');
  const [line] = card?.many('service-type-unit-of-measure-quantities') ?? [];
  line?.set({ 'amount-broker': line.number('amount-broker') + 100 });
  await expectAgreement('2025-12-29', '2026-01-04');
});
