import { seedDemoCompany } from '@demo/demo-company';
import { FlashMessages } from '@platform/flash/flash-messages';
import { PersistedProperties } from '@platform/storage/persisted-properties';
import { act } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { TEST_TIME } from '@testing/test-time';
import { watchLivingWork } from '@testing/watch-living-work';
import { Printing } from '@ui/print/printing';
import { GapFiller } from '@ui/scrolling/gap-filler';
import { expect, it, vi } from 'vitest';
import { listScreens } from './list-screens';
import { hintFor, markRepeats, planVisit } from './plan-visit';

const MIN_NAVIGATIONS = 200;
const PLAIN_PAGE = '/about';

it('leaves no task, timer or observer of a screen alive after 200 navigations', async () => {
  const company = seedDemoCompany({ now: TEST_TIME });
  const livingWork = watchLivingWork();
  const { app, demo, visit, networkIdle } = await startApp({ at: PLAIN_PAGE, company, isStrict: false });

  async function workOnThePlainPage() {
    await visit(PLAIN_PAGE);
    // The frame fetches its last pieces on demand.
    await act(() => vi.dynamicImportSettled());
    await act(networkIdle);

    // A notice is meant to outlive the screen that raised it.
    act(() => app.use(FlashMessages).queue.forEach((flash) => flash.close()));
    return livingWork();
  }

  const addresses = markRepeats(listScreens())
    .filter(({ name, isRepeat }) => {
      const { skip, isSignedOut } = hintFor(name, company.crawlHints);
      return !isRepeat && !skip && !isSignedOut;
    })
    .map((screen) => planVisit(screen, demo.db, company.crawlHints).address);

  // These services listen to the page from their first use for as long as the application runs.
  app.use(PersistedProperties);
  app.use(Printing);
  app.use(GapFiller);
  const before = await workOnThePlainPage();

  // Each screen is left once it has loaded; then, on further rounds, while it is still loading.
  for (let count = 0; count < Math.max(MIN_NAVIGATIONS, addresses.length * 2); count++) {
    await visit(addresses[count % addresses.length] ?? PLAIN_PAGE);
    if (count < addresses.length) await act(networkIdle);
  }

  const left = await workOnThePlainPage();
  for (const work of before) if (left.includes(work)) left.splice(left.indexOf(work), 1);

  expect(left).toEqual([]);
}, 600_000);
