// npm run gallery:shots -- buttons cards
// Photographs pages of the kit's gallery at both widths and in both modes, and prints what axe finds on them.
import { AxeBuilder } from '@axe-core/playwright';
import { chromium } from '@playwright/test';
import { chromiumLaunchOptions } from '@testing/browser/chromium';
import { serveGallery } from '@testing/serve-gallery';

const gallery = await serveGallery();
const browser = await chromium.launch(chromiumLaunchOptions());

try {
  const page = await (await browser.newContext({ reducedMotion: 'reduce' })).newPage();
  page.on('pageerror', (error) => console.error(error));

  for (const name of process.argv.slice(2)) {
    for (const theme of ['light', 'dark']) {
      await page.goto(gallery.urlFor(name, theme), { waitUntil: 'networkidle' });

      for (const width of [390, 1440]) {
        const path = `.output/gallery/${name}-${width}-${theme}.png`;
        await page.setViewportSize({ width, height: 900 });
        await page.screenshot({ path, fullPage: true });
        console.log(path);
      }

      for (const { impact, help, nodes } of (await new AxeBuilder({ page }).analyze()).violations) {
        console.log(`  ${impact}: ${help} (${nodes.length}): ${nodes[0]?.html.slice(0, 240)}`);
      }
    }
  }
} finally {
  await browser.close();
  await gallery.close();
}
