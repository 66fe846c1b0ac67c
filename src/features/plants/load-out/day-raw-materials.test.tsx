import { addPlan } from '@demo/domains/plans/add-plan';
import { screen } from '@testing-library/react';
import { startPiece } from '@testing/start-piece';
import { expect, test } from 'vitest';
import { DayRawMaterials } from './day-raw-materials';

test('what leaves a plant counts by where the plan starts, if neither segments nor the material say so', async () => {
  const { demo, show } = await startPiece();
  const { db } = demo;
  const day = db.calendar.day(40);
  const sand = db.where('material-types', { name: 'FA-2 Sand' })[0];
  sand?.set({ 'start-site-type': null });
  const plan = addPlan(db.get('job-sites', 1), { 'start-on': day, status: 'approved' });
  plan.set({ '_start-site': db.get('material-sites', 1).reference });
  for (const parts of ['segments', 'material-types'])
    for (const part of plan.many(`job-production-plan-${parts}`)) part.remove();
  db.add('job-production-plan-material-types', {
    'job-production-plan': plan,
    'material-type': sand,
    'material-site': 1,
    quantity: 250,
    'unit-of-measure': db.where('unit-of-measures', { name: 'Ton' })[0],
  });

  show(<DayRawMaterials materialSiteId="1" day={day} />);
  expect(await screen.findByRole('table', { name: 'Raw Materials' })).toHaveTextContent('FA-2 Sand-250.0');
});

test.each([
  [['CA-7 Clean Stone'], 'FA-2 Sand', '1 planned material could not be found'],
  [['CA-7 Clean Stone', 'FA-2 Sand'], '', '2 planned materials could not be found'],
])('%j, which the server does not list, is said to be missing', async (unlisted, listed, gap) => {
  const { demo, show } = await startPiece();
  const { db } = demo;
  const day = db.calendar.day(41);
  const plan = addPlan(db.get('job-sites', 1), { 'start-on': day, status: 'approved' });
  for (const parts of ['segments', 'material-types'])
    for (const part of plan.many(`job-production-plan-${parts}`)) part.remove();
  const [sand, stone] = ['FA-2 Sand', 'CA-7 Clean Stone'].map(
    (name) => db.where('material-types', { name })[0],
  );
  for (const [type, quantity] of [
    [sand, 250],
    [stone, 90],
  ] as const)
    db.add('job-production-plan-material-types', {
      'job-production-plan': plan,
      'material-type': type,
      'material-site': 1,
      quantity,
      'unit-of-measure': db.where('unit-of-measures', { name: 'Ton' })[0],
    });
  for (const type of [sand, stone])
    if (unlisted.includes(type?.text('name') ?? ''))
      demo.faults.add({ path: `/v1/material-types/${type?.id}`, status: 404 });

  show(<DayRawMaterials materialSiteId="1" day={day} />);
  await screen.findByText(gap);
  const table = screen.queryByRole('table', { name: 'Raw Materials' });
  expect(table?.textContent ?? '').toContain(listed);
  expect(table?.textContent ?? '').not.toContain('CA-7 Clean Stone');
});
