import { startServices } from '@testing/start-services';
import { expect, it } from 'vitest';

const range = { saleDateMin: '2024-12-01', saleDateMax: '2024-12-05' };

it("names each firm's file after what it holds", async () => {
  const { store } = await startServices();
  const pellmar = store.create('pellmar-zerith-viewpoint-ticket-export', {
    ...range,
    templateName: 'qzRAZDaily',
    locationIds: [3, 7],
  });
  const estrant = store.create('estrant-zerith-viewpoint-ticket-export', range);
  const corvane = store.create('corvane-outbound-material-transaction-export', {
    transactionDate: '2024-12-01',
    csv: 'a,"b"\n',
  });

  expect(pellmar.downloadFilename).toBe('ovanDaily3+7_20241201-20241205.txt');
  Object.assign(pellmar, { saleDateMax: '2024-12-01', locationIds: [] });
  expect(pellmar.downloadFilename).toBe('ovanDaily_20241201.txt');
  pellmar.downloadFilename = 'mine.txt';
  expect(pellmar.downloadFilename).toBe('mine.txt');

  expect(estrant.downloadFilename).toBe('zerith-viewpoint-export-2024-12-01-2024-12-05.csv');
  for (const id of [3, 5, 7]) estrant.addLocationId(id);
  estrant.removeLocationId(5);
  expect(estrant.downloadFilename).toBe('zerith-viewpoint-export-2024-12-01-2024-12-05-3+7.csv');

  expect(corvane.downloadFilename).toBe('corvane-outbound-material-transaction-export-2024-12-01.csv');
  expect(corvane.downloadCsv).toBe('data:text/plain;charset=utf-8,a%2C%22b%22%0A');
});

it('starts a formatter with a valid script, and refuses one without an entry point', async () => {
  const { store } = await startServices();
  const formatter = store.create('organization-formatter');
  const script = formatter.validations.attr('formatterFunction');
  expect(formatter.name).toBe('Unnamed Formatter');
  expect(script.isValid).toBe(true);

  formatter.formatterFunction = 'function other() {}';
  expect(script.isValid).toBe(false);
});

it("checks a plan's fields for its labor and equipment cost only once there is a plan", async () => {
  const { store } = await startServices();
  const cost = store.create('plan-labor-equipment-cost');
  expect(cost.validations.errors).toHaveLength(1);

  cost.jobProductionPlan = store.create('job-production-plan', { status: 'scrapped' });
  expect(cost.validations.attr('jobProductionPlanStatus').isValid).toBe(false);
});
