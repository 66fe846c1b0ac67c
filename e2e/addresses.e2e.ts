import { serveGallery } from '@testing/serve-gallery';
import { expect, test } from './harness/test';

test('without a key or a network, an address is picked by search and by pin, and a route shows', async ({
  page,
  demo,
}) => {
  const gallery = await serveGallery();
  const headers = { Authorization: `Bearer ${demo.accessTokenFor('planner@example.com')}` };

  await page.route(/\/maps\/(places|directions)\?/, async (route) => {
    const response = await demo.fetch(route.request().url(), { headers });
    await route.fulfill({ json: await response.json() });
  });

  try {
    await page.goto(gallery.urlFor('addresses'));
    const address = page.getByRole('combobox', { name: 'Address' });
    const map = page.getByRole('region', { name: 'Address on the map' });

    await address.pressSequentially('8240 quar');
    await expect(page.getByRole('option', { name: /Quarry Road/ })).toBeVisible();
    await page.keyboard.press('ArrowDown');
    await page.keyboard.press('Enter');
    await expect(address).toHaveValue('8240 W Quarry Road, Chicago, IL 60450, USA');

    await map.getByTitle('Pin').dragTo(map, { targetPosition: { x: 150, y: 120 }, steps: 5 });
    await expect(address).toHaveValue(/^8[3-9]\d\d W Quarry Road/);

    await page.goto(gallery.urlFor('hauls'));
    await expect(
      page.getByRole('region', { name: 'Route' }).locator('.leaflet-overlay-pane path'),
    ).toBeVisible();
    await expect(page.getByText('15.0 mi · 28 min by truck')).toBeVisible();
  } finally {
    await gallery.close();
  }
});
