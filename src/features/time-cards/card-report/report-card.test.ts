import { spawn } from '@core/tasks/spawn';
import type { Row } from '@demo/database/row';
import { compact } from '@lib/values/presence';
import { STUOM_INCLUDES } from '@records/units/service-type-unit-of-measure';
import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';
import { reportedCardOf } from './report-rows';

test("a report's card counts its held hours, and knows its photos and the invoices that stand", async () => {
  const { store, demo } = await startServices();
  const { db } = demo;
  const row = db.all('time-cards').find((card) => card.many('invoices').length === 2) as Row;
  const [unit] = db.where('service-type-unit-of-measures', { name: 'Transportation Held Hour' });
  for (const quantity of [2, null])
    db.add('service-type-unit-of-measure-quantities', {
      quantifies: row,
      'service-type-unit-of-measure': unit,
      quantity,
    });
  for (const name of ['photo.JPG', 'report.pdf'])
    db.add('file-attachments', { 'attached-to': row, 'file-name': name, 'object-key': name });

  db.add('broker-invoices', { status: 'voided', 'time-cards': [row] });

  const card = await store.find('time-card.report.time-card', row.id, {
    include: ['invoices', 'file-attachments', { 'service-type-unit-of-measure-quantities': STUOM_INCLUDES }],
  });

  expect(await spawn(card, () => card.heldHours())).toBe(2);
  expect(card.invoices).toHaveLength(3);
  expect(compact([card.brokerInvoice, card.truckerInvoice]).map(({ status }) => status)).not.toContain(
    'voided',
  );
  expect(card.fileAttachments.map(({ bestUrl }) => bestUrl?.split('?')[1])).toEqual([
    'key=photo.JPG&wait=true',
    'key=report.pdf',
  ]);
});

test('the hours of a report are rounded card by card, as the units that are billed', async () => {
  const { store, demo } = await startServices();
  const [row] = demo.db.where('time-cards', { status: 'approved' });
  const start = row?.text('start-at') ?? '';
  row?.set({ 'end-at': demo.db.calendar.minutesAfter(100, start), 'down-minutes': 0 });
  const card = await store.find('time-card.report.time-card', row?.id ?? '');

  const reading = { showsAmounts: true, companyName: null, costCodes: [], heldHours: 0 };
  for (const side of ['customer', 'trucker'] as const)
    expect(reportedCardOf(card, { ...reading, side }).hours).toBe(1.67);
});
