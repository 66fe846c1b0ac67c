import { expect, test } from './harness/test';

test('a planner adds an action item, and after a reload finds it in the list and among their own', async ({
  page,
  visit,
}) => {
  await visit('/browse/branches/1/management/action-items/new', { as: 'planner' });
  await page.getByRole('textbox', { name: 'Title' }).fill('Order more cones');
  await page
    .getByRole('textbox', { name: 'Description' })
    .fill('<img src=x onerror="document.title=1">Forty of them');
  await page.getByLabel('Responsible Person').click();
  await page.getByRole('option', { name: 'Paula Okafor' }).click();
  await page.getByRole('button', { name: 'Create', exact: true }).click();

  await expect(page.getByRole('heading', { name: 'Order more cones' })).toBeVisible();
  await expect(page.locator('[onerror]')).toHaveCount(0);

  await page.goto('/#/browse/branches/1/management/action-items');
  await page.reload();
  await expect(page.getByRole('link', { name: 'Order more cones' })).toBeVisible();

  await page.goto('/#/browse/users/me/action-items');
  await page.getByRole('tab', { name: 'Responsible For' }).click();
  await expect(page.getByRole('list', { name: 'Responsible For' })).toContainText('Order more cones');
});

test('a planner reports a safety incident with a photo, finds its causes, has the work done, and closes it', async ({
  page,
  visit,
  demo,
}) => {
  demo.db.add('incident-tags', { name: 'Blind spot', slug: 'blind-spot' });
  await visit('/browse/branches/1/customers/1/job-production-plans/1/incidents', { as: 'planner' });
  await page.getByRole('button', { name: 'Report Incident' }).click();

  const dialog = page.getByRole('dialog', { name: 'Report Incident' });
  await dialog.getByRole('textbox', { name: 'What happened' }).fill('A car entered the closed lane');
  await dialog.getByLabel('Type').first().click();
  await page.getByRole('option', { name: 'Safety' }).click();
  await expect(dialog.getByText('Severity')).toBeVisible();
  await dialog.locator('input[type=file]').setInputFiles([
    { name: 'lane.png', mimeType: 'image/png', buffer: Buffer.from('x') },
    { name: 'lane.exe', mimeType: 'application/octet-stream', buffer: Buffer.from('x') },
  ]);
  await dialog.getByRole('button', { name: 'Create' }).click();

  await expect(page.getByText(/file type is not allowed/).first()).toBeVisible();
  const [saved] = demo.db.where('safety-incidents', { description: 'A car entered the closed lane' });
  await expect.poll(() => saved?.many('file-attachments').length).toBe(1);

  await page.getByRole('list', { name: 'Incidents' }).getByRole('link').first().click();
  await page.getByRole('combobox', { name: 'Add a tag' }).click();
  await page.getByRole('option', { name: 'Blind spot' }).click();
  await expect(page.getByRole('button', { name: 'Remove Blind spot' })).toBeVisible();

  await page.getByRole('button', { name: 'Add Cause' }).click();
  await page.getByRole('textbox', { name: 'Cause' }).fill('Short taper');
  await page.keyboard.press('Enter');
  await page.getByRole('button', { name: 'Ask Why' }).click();
  await page.getByRole('textbox', { name: 'Why did that happen?' }).fill('Too few cones');
  await page.keyboard.press('Enter');
  await expect(page.getByRole('listitem', { name: 'Too few cones' })).toBeVisible();

  await page.getByRole('button', { name: 'Add Action Item' }).click();
  const newItem = page.getByRole('dialog', { name: 'New Action Item' });
  await newItem.getByRole('textbox', { name: 'Title' }).fill('Carry a second set of cones');
  await newItem.getByRole('combobox', { name: 'Responsible Organization' }).click();
  await page.getByRole('option', { name: demo.db.get('customers', 1).text('company-name') }).click();
  await newItem.getByLabel('Responsible Person').click();
  await page.getByRole('option', { name: 'Carl Brennan' }).click();
  await newItem.getByRole('button', { name: 'Create' }).click();
  await expect(newItem).toBeHidden();

  await page.getByRole('combobox', { name: 'Status' }).click();
  await page.getByRole('option', { name: 'Closed' }).click();
  await expect(page.getByText('Incident status changed to closed')).toBeVisible();

  await page.reload();
  await expect(page.getByRole('list', { name: 'Status Change History' })).toContainText('by Paula Okafor');
  await expect(page.getByRole('list', { name: 'Tags', exact: true })).toContainText('Blind spot');
  await expect(
    page.getByRole('listitem', { name: 'Short taper' }).getByRole('listitem', { name: 'Too few cones' }),
  ).toBeVisible();
  await expect(page.getByText('lane.png')).toBeVisible();
  await expect(page.getByRole('list', { name: 'Action Items' })).toContainText('Carry a second set of cones');

  await visit('/browse/branches/1/management/action-items');
  await expect(page.getByRole('link', { name: 'Carry a second set of cones' })).toBeVisible();
  await visit('/browse/users/me/action-items?selectedTab=is-responsible', { as: 'customer' });
  await expect(page.getByRole('list', { name: 'Responsible For' })).toContainText(
    'Carry a second set of cones',
  );
});

test('an administrator’s tracker edits hold on a slow server, and what it refuses is not claimed', async ({
  page,
  visit,
  demo,
}) => {
  const tracker = demo.db.get('action-item-trackers', 2);
  const item = tracker.one('action-item');
  const title = item?.text('title') ?? '';
  demo.faults.add({ method: 'PATCH', path: '/v1/action-item-trackers', delay: 700 });

  await visit('/browse/admin/action-item-tracker', { as: 'admin' });
  const row = page.getByRole('row').filter({ hasText: title });
  await row.getByRole('button', { expanded: false }).first().click();
  await page.getByRole('button', { name: `Move ${title} up` }).click();
  await page.getByRole('switch', { name: 'Due date agreed' }).click();
  await page.getByLabel('Effort in minutes').fill('90');
  await expect
    .poll(() =>
      ['priority-index', 'has-due-date-agreement', 'dev-effort-minutes'].map((key) => tracker.get(key)),
    )
    .toEqual([1, true, 90]);
  await expect(page.getByRole('row').nth(1)).toContainText(title);

  const open = demo.db.add('action-items', {
    title: 'Paint the gate',
    status: 'open',
    'responsible-organization': 'Broker|1',
  });
  const incident = demo.db.add('safety-incidents', {
    subject: 'Broker|1',
    broker: 1,
    status: 'open',
    kind: 'near_miss',
    'start-at': demo.db.calendar.at(0, '08:00'),
  });
  demo.faults.add({ method: 'PATCH', path: '/v1/action-items', status: 422, detail: 'Locked' });
  demo.faults.add({ method: 'PATCH', path: '/v1/safety-incidents', status: 422, detail: 'Under review' });

  await visit(`/browse/branches/1/management/action-items/${open.id}`);
  await page.getByRole('button', { name: 'Mark Complete' }).click();
  await expect(page.getByText('Locked')).toHaveCount(1);
  await page.getByRole('button', { name: 'More actions' }).click();
  await page.getByRole('menuitem', { name: 'Delete' }).click();
  await page.getByRole('button', { name: 'Delete Action Item' }).click();
  await expect(page.getByText('Locked').first()).toBeVisible();
  await expect(page.getByRole('button', { name: 'Mark Complete' })).toBeVisible();
  await expect(page.getByText(/Marked as complete|was deleted/)).toHaveCount(0);

  await visit(`/browse/branches/1/management/incidents/${incident.id}/edit`);
  await page.getByRole('button', { name: 'Abandon Incident' }).click();
  await page.getByRole('button', { name: 'Abandon', exact: true }).click();
  await expect(page.getByText('Under review')).toBeVisible();
  await page.getByRole('button', { name: 'Cancel' }).click();
  await expect(page.getByRole('combobox', { name: 'Status' })).toContainText('Open');
});

test('a trucker drafts an open door issue and reports it, then praises the driver, who reacts', async ({
  page,
  visit,
  demo,
}) => {
  const markup = '<img src=x onerror="document.title=1">';

  await visit('/browse/branches/1/truckers/1/open-door-issues/new', { as: 'trucker' });
  await page.getByRole('textbox', { name: 'Description' }).fill(`Dark yard ${markup}`);
  await page.getByRole('checkbox', { name: /still writing/ }).click();
  await page.getByRole('button', { name: 'Save Draft' }).click();
  await page.getByRole('link', { name: /Dark yard/ }).click();
  await page.getByRole('button', { name: 'Report', exact: true }).click();
  await expect(page.getByText('Status changed successfully')).toBeVisible();
  await expect(page.getByRole('combobox', { name: 'Status' })).toContainText('Reported');

  await visit('/browse/branches/1/truckers/1/public-praises/new');
  await page.getByRole('textbox', { name: 'What they did' }).fill(`Stayed late ${markup}`);
  await page.getByLabel('Recipients').click();
  await page.getByRole('option', { name: 'Dale Kowalczyk' }).click();
  await page.keyboard.press('Escape');
  await page.getByRole('button', { name: 'Give Praise' }).click();
  await expect(page.getByText('Stayed late')).toBeVisible();
  await expect(page.locator('[onerror]')).toHaveCount(0);

  const praise = demo.db.all('public-praises').at(-1);
  await visit(`/browse/public-praises/${praise?.id ?? ''}`, { as: 'driver' });
  await page.getByRole('button', { name: 'React' }).click();
  await page.getByRole('menuitem', { name: /tada/ }).click();
  await expect(page.getByRole('button', { name: '🎉 1' })).toBeVisible();
  expect(praise?.one('public-praise-reactions')?.one('created-by')?.text('name')).toBe('Dale Kowalczyk');
});
