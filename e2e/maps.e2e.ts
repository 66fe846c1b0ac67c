import { expect, test } from '@playwright/test';
import { serveGallery } from '@testing/serve-gallery';

test('without a key or a network, a map shows markers and lines and takes clicks and drags', async ({
  page,
}) => {
  const gallery = await serveGallery();

  try {
    await page.goto(gallery.urlFor('maps'));
    const map = page.getByRole('region', { name: 'Haul' });
    const outcome = page.getByText('Job site at');
    await expect(map.locator('.leaflet-overlay-pane path')).toBeVisible();

    await map.getByRole('button', { name: 'Plant' }).click();
    await page.keyboard.press('Enter');
    await expect(outcome).toHaveText('Job site at 41.88, -87.66. Plant clicks: 2.');

    await map.getByTitle('Job site').dragTo(map.getByTitle('Plant'), { steps: 5 });
    await expect(outcome).toContainText('Job site at 41.79, -87.86.');

    await map.click();
    await expect(outcome).toContainText(/Job site at 41\.8[34], -87\.76\./);
  } finally {
    await gallery.close();
  }
});
