import { hasInvoicedTimeCardDetails } from '@spare/hauling/driver-facts';
import { expect, test } from 'vitest';
import { isNewDriver } from './driver-facts';

test('a driver is new for the first three days', () => {
  const after = (driver_days: number) => ({ meta: { driver_experience: { driver_days } } });

  expect([{}, after(2), after(3)].map(isNewDriver)).toEqual([false, true, false]);
});

test('time card details, one or a list, are invoiced when any has an invoice', () => {
  expect(hasInvoicedTimeCardDetails([{}, { time_card_details: { invoices: [] } }])).toBe(false);
  expect(hasInvoicedTimeCardDetails([{ time_card_details: [{}, { invoices: [7] }] }])).toBe(true);
});
