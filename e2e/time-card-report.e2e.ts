import { readFile } from 'node:fs/promises';
import { expect, test } from './harness/test';

const ONE_PIXEL =
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mP8z8BQDwAEhQGAhKmMIQAAAABJRU5ErkJggg==';

test("the report's PDF has a page for each photo, and none for a broken one; printed, its many columns turn the sheet", async ({
  page,
  visit,
  demo,
}) => {
  const { db } = demo;
  const card = db
    .all('time-cards')
    .findLast((each) => each.one('trucker')?.id === '1' && each.text('status') === 'approved');
  const day = db.calendar.dayOf(card?.text('start-at') ?? '');

  for (const [key, content] of Object.entries({
    front: ONE_PIXEL,
    broken: btoa('no picture'),
    back: ONE_PIXEL,
  }))
    db.add('file-attachments', {
      'attached-to': card,
      'file-name': `${key}.png`,
      'object-key': key,
      _content: content,
    });

  await visit(`/browse/branches/1/truckers/1/time-card-report?start-on=${day}&end-on=${day}`, {
    as: 'trucker',
  });
  const [download] = await Promise.all([
    page.waitForEvent('download'),
    page.getByRole('button', { name: 'Export PDF' }).click(),
  ]);
  const pdf = await readFile(await download.path(), 'latin1');

  expect(download.suggestedFilename()).toMatch(/^time-card-report-\d{4}.*Z\.pdf$/);
  expect(pdf.match(/\/Type \/Page\n/g)).toHaveLength(3);
  await expect(page.getByText('The PDF lacks 1 photo that could not be loaded.')).toBeVisible();

  const printed = (await page.pdf({ preferCSSPageSize: true })).toString('latin1');
  const [, width, height] = /\/MediaBox ?\[0 0 ([\d.]+) ([\d.]+)\]/.exec(printed) ?? [];
  expect(Number(width)).toBeGreaterThan(Number(height));
});
