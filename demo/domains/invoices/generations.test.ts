import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';
import { termsOf } from '../rates/matching';
import { shiftOn, SIDES } from '../time-cards/pricing';

test('a generation invoices the approved cards once, and none while one lacks a rate', async () => {
  const { store, demo } = await startServices();
  const open = () =>
    demo.db.where('time-cards', { status: 'approved' }).filter((card) => card.many('invoices').length === 0);
  const cards = open();
  const heldHours = demo.db.where('service-type-unit-of-measures', { name: 'Transportation Held Hour' })[0];
  const line = store.create('service-type-unit-of-measure-quantity', {
    quantifies: await store.find('time-card', cards[0]?.id ?? ''),
    serviceTypeUnitOfMeasureId: heldHours?.id,
    quantity: 2,
  });

  async function generate() {
    const generation = await store
      .create('invoice-generation', { organizationId: '1', organizationModelName: 'broker' })
      .save();

    expect(generation.isProcessing).toBe(true);
    demo.finishWork();

    return generation.reload();
  }

  await line.save();
  expect((await generate()).generationErrors).toEqual([expect.stringContaining('Transportation Held Hour')]);
  expect(open()).toEqual(cards);

  // Once both agreements have the rate, so has the card.
  for (const side of SIDES) {
    const agreement = cards[0] && termsOf(shiftOn(cards[0], side)?.one('tender') ?? expect.fail())[1];
    const rated = await store.find('rate-agreement', agreement?.id ?? '');
    await store.create('rate', { rated, serviceTypeUnitOfMeasureId: heldHours?.id, pricePerUnit: 80 }).save();
  }
  expect((await generate()).status).toBe('successful');
  await generate();
  expect(cards.map((card) => card.many('invoices').length)).toEqual(cards.map(() => 2));

  // If its invoices are voided, a card is listed for invoicing again, and can be invoiced.
  for (const invoice of cards.flatMap((card) => card.many('invoices'))) invoice.set({ status: 'voided' });
  const listed = await store.query('time-card', {
    filter: { id: cards.map(({ id }) => id).join(), not_broker_invoiced: true, not_trucker_invoiced: true },
  });
  expect(listed).toHaveLength(cards.length);
  await generate();
  expect(cards.map((card) => card.many('invoices').length)).toEqual(cards.map(() => 4));

  // If only the customer's invoice was voided, only that one is created again.
  const sent = cards[0]?.many('invoices').findLast((invoice) => invoice.is('broker-invoices'));
  sent?.set({ status: 'voided' });
  await generate();
  expect(sent?.many('time-cards').map((card) => card.many('invoices').at(-1)?.type)).toEqual(
    sent?.many('time-cards').map(() => 'broker-invoices'),
  );
  expect(cards[0]?.many('invoices')).toHaveLength(5);
});
