import { addLiveTicket, liveShiftOf } from '@demo/domains/tickets/add-live-ticket';
import { tonsOfTickets } from '@demo/domains/tickets/tickets';
import { livePlanOf } from '@demo/domains/truck-movements/live-plan';
import { readSheet } from 'read-excel-file/node';
import { expect, test } from '../harness/test';

test('operations links an unmatched ticket, then moves, diverts, preloads and unlinks it', async ({
  page,
  visit,
  demo,
}) => {
  const ticket = addLiveTicket(demo.db, 'unmatched');
  const number = ticket.text('ticket-number');
  const shift = liveShiftOf(demo.db);
  const plan = livePlanOf(demo.db);
  const press = (name: string) => page.getByRole('button', { name, exact: true }).click();

  await visit('/browse/branches/1/material-transactions', { as: 'operations' });
  await page.getByLabel(number).check();
  await press('Link to a Shift');
  await page.getByRole('combobox', { name: 'Shift' }).click();
  await page.keyboard.type('Dale');
  await page.getByRole('option', { name: new RegExp(`#${shift.id}\\b`) }).click();
  await press('Link to Shift');
  await expect(page.getByText(`Successfully linked to shift #${shift.id}`)).toBeVisible();
  await expect(page.getByLabel(number)).toBeHidden();

  await visit(
    `/browse/branches/1/customers/${plan.one('customer')?.id}/job-production-plans/${plan.id}?openCards=tickets_section&selectedMaterialTransactionsView=tickets`,
  );
  await press(`Details of Ticket ${number}`);
  await page.getByLabel('Ticket to add to the trip').click();
  await page.getByRole('option').first().click();
  await press('Add');
  await expect(page.getByRole('list', { name: 'Tickets of the trip' }).getByRole('listitem')).toHaveCount(2);
  await page.getByRole('button', { name: 'Take Out' }).last().click();
  await expect(page.getByRole('list', { name: 'Tickets of the trip' })).toBeHidden();

  await press('Divert Load');
  await page.getByLabel('New job site').click();
  await page.getByRole('option').first().click();
  await press('Create');
  await expect(page.getByText(/^20\.00 tons to/)).toBeVisible();

  await press('Mark as Preloaded');
  await expect(page.getByRole('dialog')).toContainText(shift.one('trailer')?.text('number') ?? '');
  await press('Create');
  await expect(page.getByRole('button', { name: 'Edit Preload' })).toBeVisible();

  await press('Accept');
  await press('Accept Ticket');
  await expect(page.getByRole('list', { name: 'History' })).toContainText(/Unmatched.*Submitted.*Accepted/i);

  await press('Change Shift');
  await press('Unlink Shift');
  await press('Unlink');
  await expect(page.getByRole('list', { name: 'History' })).toContainText(/Rejected.*Unlink shift/i);
  expect(ticket.one('trip.tender-job-schedule-shift')).toBeUndefined();
});

test('a driver enters a ticket with a photo on a phone; a planner corrects, accepts and exports it', async ({
  page,
  visit,
  demo,
}) => {
  const shift = liveShiftOf(demo.db);
  const plant = livePlanOf(demo.db).one('job-production-plan-material-sites.material-site');
  const dialog = page.getByRole('dialog', { name: 'New Ticket' });

  await page.setViewportSize({ width: 390, height: 844 });
  await visit(`/browse/branches/1/truckers/1/shifts/${shift.id}`, { as: 'driver' });
  await page.getByRole('button', { name: 'New Ticket' }).click();

  await dialog.getByRole('combobox', { name: 'Material type' }).click();
  await page.getByRole('option').first().click();
  await expect(dialog.getByRole('combobox', { name: 'Origin' })).toContainText(plant?.text('name') ?? '');
  await dialog.getByLabel('Quantity').fill('21.4');
  await dialog.getByLabel('Ticket number').fill('88123');

  const chooser = page.waitForEvent('filechooser');
  await dialog.getByRole('button', { name: 'Add Photo' }).click();
  await (
    await chooser
  ).setFiles({ name: 'ticket.png', mimeType: 'image/png', buffer: await page.screenshot() });
  await dialog.getByRole('button', { name: 'Submit Ticket' }).click();

  await expect(page.getByRole('listitem').filter({ hasText: '88123 · 21.40 tons' })).toContainText(
    'Submitted',
  );
  const [ticket] = demo.db.where('material-transactions', { 'ticket-number': '88123' });
  expect(ticket?.many('file-attachments')).toHaveLength(1);

  const listing = `/browse/branches/1/customers/${livePlanOf(demo.db).one('customer')?.id}/material-transactions`;
  const details = page.getByRole('button', { name: 'Details of ticket 88123' });
  await page.setViewportSize({ width: 1440, height: 900 });
  await visit(listing, { as: 'planner' });
  await details.click();
  await page.getByLabel('Quantity (ton)').fill('21');
  await page.getByRole('button', { name: 'Accept', exact: true }).click();
  await expect(details).toBeHidden();
  expect(ticket && tonsOfTickets([ticket])).toBe(21);

  await visit(`${listing}?showTransactionStatuses=accepted`);
  await expect(details).toBeVisible();
  const download = page.waitForEvent('download');
  await page.getByRole('button', { name: 'Export', exact: true }).click();
  const [titles = [], ...rows] = await readSheet(await (await download).path());
  const exported = rows.map((row) => Object.fromEntries(titles.map((title, index) => [title, row[index]])));
  expect(exported).toContainEqual(
    expect.objectContaining({ Ticket: '88123', Quantity: 21, Status: 'accepted' }),
  );

  await visit(`/browse/branches/1/truckers/1/shifts/${shift.id}`);
  await expect(page.getByRole('listitem').filter({ hasText: '88123 · 21.00 tons' })).toContainText(
    'Accepted',
  );
});
