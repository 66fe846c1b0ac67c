import { expect, test } from './harness/test';

test('a driver sends a request with a file from a phone; the customer approves it and opens its incident', async ({
  page,
  visit,
  demo,
}) => {
  const shift = demo.db.get('incident-requests', 1).one('tender-job-schedule-shift');
  const truckerId = shift?.one('accepted-trucker')?.id ?? '';

  await page.setViewportSize({ width: 390, height: 844 });
  await visit(`/browse/branches/1/truckers/${truckerId}/shifts/${shift?.id ?? ''}/incidents`, {
    as: 'driver',
  });
  await page.getByRole('button', { name: 'Request Incident' }).click();

  const dialog = page.getByRole('dialog', { name: 'Request Incident' });
  await dialog
    .getByRole('textbox', { name: 'What happened' })
    .fill('Flat tire <img src=x onerror="document.title=1">');
  await dialog
    .locator('input[type=file]')
    .setInputFiles({ name: 'tire.png', mimeType: 'image/png', buffer: Buffer.from('x') });
  await dialog.getByRole('button', { name: 'Send' }).click();
  await expect(page.getByText('Request sent')).toBeVisible();
  await expect(page.getByRole('list', { name: 'Your requests' })).toContainText('Flat tire');

  const request = demo.db.all('incident-requests').at(-1);
  await visit(`/browse/incident-requests/${request?.id ?? ''}`, { as: 'customer' });
  await expect(page.getByText('tire.png')).toBeVisible();
  await expect(page.locator('[onerror]')).toHaveCount(0);

  await page.getByRole('button', { name: 'Approve' }).click();
  await page.getByRole('button', { name: 'Approve Request' }).click();
  await page.getByRole('link', { name: /^Incident #\d+/ }).click();
  await expect(page.getByRole('heading', { name: 'Description' })).toBeVisible();
  await expect(page.getByRole('main')).toContainText('Flat tire');
});

test('operations picks two summary cells, reloads, closes three at once, and works through the feed', async ({
  page,
  visit,
  demo,
}) => {
  const day = demo.db.calendar.day(30);
  const add = (type: string, kind: string) =>
    demo.db.add(`${type}-incidents`, {
      kind,
      subject: 'Broker|1',
      broker: 1,
      'start-at': demo.db.calendar.at(day, '09:00'),
    });
  const incidents = [
    add('safety', 'accident'),
    add('safety', 'accident'),
    add('production', 'weather'),
    add('production', 'crew'),
  ];
  const statuses = () => incidents.map((incident) => incident.text('status'));

  await visit(`/browse/branches/1/management/incidents?startOn=${day}&endOn=${day}&filters=%7Bbroken`, {
    as: 'operations',
  });
  await expect(page.getByRole('checkbox', { name: /^Select (?!all)/ })).toHaveCount(4);
  await page.getByRole('button', { name: 'Safety, Accident: 2' }).click();
  await page.getByRole('button', { name: 'Production, Weather: 1' }).click();
  await expect(page).toHaveURL(/weather/);
  await page.reload();

  await page.getByText('Select all').click();
  await page.getByRole('combobox', { name: 'New status' }).click();
  await page.getByRole('option', { name: 'Closed' }).click();
  await page.getByRole('button', { name: 'Change Status' }).click();
  await expect.poll(statuses).toEqual(['closed', 'closed', 'closed', 'open']);

  await visit(`/browse/incidents-feed?startOnMin=${day}`);
  await page.getByRole('button', { name: 'Production: crew' }).click();
  await page.getByRole('button', { name: 'Close and Next' }).click();
  await expect.poll(statuses).toEqual(['closed', 'closed', 'closed', 'closed']);
});

test('a planner makes a meeting for three days and duplicates it, then a plan’s safety meeting, which a second plan joins and leaves', async ({
  page,
  visit,
  demo,
}) => {
  await visit('/browse/branches/1/meetings/new', { as: 'planner' });
  await page.getByRole('textbox', { name: 'Subject' }).fill('Toolbox talk');
  for (const day of ['10', '11', '12']) await page.getByRole('grid').getByText(day, { exact: true }).click();
  await page.getByRole('button', { name: 'Create', exact: true }).click();

  await page.getByRole('link', { name: 'Duplicate' }).click();
  await expect(page.getByRole('textbox', { name: 'Subject' })).toHaveValue('Toolbox talk');
  await page.getByRole('button', { name: 'Create', exact: true }).click();
  await expect(page.getByRole('heading', { name: 'Toolbox talk' })).toBeVisible();
  expect(demo.db.where('meetings', { subject: 'Toolbox talk' })).toHaveLength(4);

  await page.getByRole('link', { name: 'Meetings' }).first().click();
  await page.getByRole('link', { name: 'New Meeting' }).click();
  await expect(page.getByRole('textbox', { name: 'Subject' })).toHaveValue('');

  const day = { customer: 1, 'start-on': demo.db.calendar.day(40) };
  const plan = demo.db.add('job-production-plans', { 'job-name': 'Elm Court', ...day });
  const second = demo.db.add('job-production-plans', { 'job-name': 'Oak Lane', ...day });
  const resource = demo.db.add('laborers', { user: demo.db.add('users', { name: 'Rae Raker' }) });
  demo.db.add('labor-requirements', { 'job-production-plan': second, resource });

  await visit(`/browse/branches/1/customers/1/job-production-plans/${plan.id}/safety-meeting`);
  await page.getByRole('button', { name: 'Create', exact: true }).click();
  await expect(page.getByText(/being written/)).toBeVisible();
  await expect(page.getByText(/Before work starts/)).toBeVisible({ timeout: 15_000 });

  await page.getByRole('button', { name: 'Add Plans' }).click();
  await page.getByRole('checkbox', { name: /Oak Lane/ }).click();
  await page.getByRole('button', { name: 'Add', exact: true }).click();
  await expect(page.getByRole('checkbox', { name: 'Rae Raker is present' })).toBeVisible();

  const plans = page.getByRole('list', { name: 'Plans' });
  await plans.getByRole('listitem').filter({ hasText: 'Oak Lane' }).getByRole('button').click();
  await page.getByRole('menuitem', { name: 'Remove Plan' }).click();
  await expect(plans).not.toContainText('Oak Lane');
  await page.reload();
  await expect(plans).toContainText('Elm Court');
  await expect(plans).not.toContainText('Oak Lane');
});
