import { expect, test } from './harness/test';

const MALICE =
  '<img src=x onerror="window.hacked=1"><script>window.hacked=1</script>[tap](javascript:window.hacked=1)';

test('a planner tests, schedules and publishes a newsletter, which the trucker reads', async ({
  page,
  visit,
  demo,
}) => {
  await visit('/browse/branches/1/newsletters/new', { as: 'planner' });
  await page.getByRole('textbox', { name: 'Summary' }).fill('Bridge closed');
  await page.getByRole('textbox', { name: 'Body' }).fill(`Take **Route 9** on Friday. ${MALICE}`);
  await page.getByRole('button', { name: 'Insert Image' }).click();
  const chooser = page.waitForEvent('filechooser');
  await page.getByRole('button', { name: 'Upload an image' }).click();
  await (
    await chooser
  ).setFiles({ name: 'detour.png', mimeType: 'image/png', buffer: await page.screenshot() });
  await expect(page.getByRole('textbox', { name: 'Image address' })).not.toHaveValue('');
  await page.getByRole('textbox', { name: 'Description' }).fill('The detour');
  await page.getByRole('button', { name: 'Insert', exact: true }).click();

  await page.getByRole('combobox', { name: 'Audience' }).click();
  await page.getByRole('option', { name: 'Trucker members' }).click();
  await page.keyboard.press('Escape');
  await page.getByRole('button', { name: 'Create', exact: true }).click();

  await page.getByRole('button', { name: 'Send Test' }).click();
  await expect(page.getByText('Test notification sent')).toBeVisible();

  await page.getByRole('button', { name: 'Publish' }).click();
  await page.getByRole('button', { name: 'Schedule Publication' }).click();
  await page.getByRole('textbox', { name: 'Publish on' }).fill(demo.db.calendar.day(2));
  await page.getByRole('button', { name: 'Schedule', exact: true }).click();
  await expect(page.getByText('Newsletter scheduled')).toBeVisible();

  await page.getByRole('button', { name: 'Scheduled' }).click();
  await page.getByRole('button', { name: 'Publish Now' }).click();
  await expect(page.getByText('Newsletter published')).toBeVisible();

  const received = demo.db
    .where('communications', { user: 4 })
    .filter((message) => JSON.stringify(message.get('details')).includes('Bridge closed'));
  expect(received).toHaveLength(1);

  await visit('/browse/users/me/communications', { as: 'trucker' });
  await expect(page.getByRole('link', { name: /Bridge closed/ })).toHaveCount(1);
  await visit('/browse/newsletters');
  await page.getByRole('link', { name: 'Bridge closed' }).click();
  await expect(page.getByText('Route 9')).toBeVisible();
  await expect(page.getByRole('img', { name: 'The detour' })).not.toHaveJSProperty('naturalWidth', 0);
  await expect(page.getByText('tap')).toBeVisible();
  expect(await page.locator('main a[href^="javascript"]').count()).toBe(0);
  expect(await page.evaluate(() => 'hacked' in window)).toBe(false);
});

test('an administrator publishes a release note and builds a tour, which a planner finishes', async ({
  page,
  visit,
  demo,
}) => {
  await visit('/browse/admin/release-notes/new', { as: 'admin' });
  await page.getByRole('textbox', { name: 'Headline' }).fill('Windows');
  await page
    .getByRole('textbox', { name: 'Description' })
    .fill('Plants announce their windrows. Crews see them.');
  await page.getByRole('button', { name: 'Create', exact: true }).click();
  await page.getByRole('link', { name: 'Edit', exact: true }).click();

  demo.finishWork();
  await page
    .getByRole('button', { name: 'Take "Plants announce their windrows"' })
    .click({ timeout: 15_000 });
  await expect(page.getByRole('textbox', { name: 'Headline' })).toHaveValue('Plants announce their windrows');
  await page.getByRole('textbox', { name: 'Released on' }).fill(demo.db.calendar.today);
  await page.getByRole('checkbox', { name: 'Published' }).check();
  await page.getByRole('button', { name: 'Update', exact: true }).click();
  await expect(page.getByRole('heading', { name: 'Plants announce their windrows' })).toBeVisible();

  // The suggestions came after the note was first shown.
  await page.reload();
  await page.getByRole('button', { name: 'Define Announce' }).click();
  await page.getByRole('textbox', { name: 'Definition' }).fill(`To tell ahead. ${MALICE}`);
  await page.getByRole('dialog').getByRole('button', { name: 'Create' }).click();
  await expect(page.getByText('Glossary term added')).toBeVisible();

  await visit('/browse/admin/ui-tours/new');
  await page.getByRole('textbox', { name: 'Name' }).fill('Your glossary');
  await page.getByRole('textbox', { name: 'Abbreviation' }).fill('about.glossary-terms');
  await page.getByRole('button', { name: 'Create', exact: true }).click();
  for (const [name, part] of [
    ['Search', 'Any page: title and buttons'],
    ['Listen', 'Any page: content'],
  ] as const) {
    await page.getByRole('button', { name: 'New Step' }).click();
    const dialog = page.getByRole('dialog');
    await dialog.getByRole('textbox', { name: 'Name' }).fill(name);
    await dialog.getByRole('textbox', { name: 'Content' }).fill(`${name} here.`);
    await dialog.getByRole('combobox', { name: 'Abbreviation' }).click();
    await page.getByRole('option', { name: part }).click();
    await dialog.getByRole('button', { name: 'Create' }).click();
    await expect(dialog).toBeHidden();
  }

  await visit('/about/glossary-terms', { as: 'planner' });
  await page.getByRole('searchbox', { name: 'Search' }).fill('announce');
  await page.getByRole('button', { name: 'Announce', exact: true }).click();
  await expect(page.getByText('To tell ahead.')).toBeVisible();
  expect(await page.evaluate(() => 'hacked' in window)).toBe(false);

  await page.getByRole('button', { name: 'Start Tour' }).click();
  await expect(page.getByText('Search here.')).toBeVisible();
  await page.getByRole('button', { name: 'Next' }).click();
  await page.getByRole('button', { name: 'Finish' }).click();
  await expect.poll(() => demo.db.all('user-ui-tours').at(-1)?.text('completed-at')).not.toBe('');

  const asked = page.waitForResponse(/\/v1\/ui-tours\?/);
  await page.reload();
  await asked;
  await expect(page.getByRole('button', { name: 'Start Tour' })).toBeHidden();
});
