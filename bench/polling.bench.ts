import type { DemoUser } from '@demo/demo-users';
import { livePlanOf } from '@demo/domains/truck-movements/live-plan';
import type { Page, Request } from '@playwright/test';
import type { Figure } from './runner/figure';
import { withBrowser } from './runner/with-browser';

/** The first rounds of polls still fill caches. */
const EARLY = 50;
const LATE = 150;

/** The frame sends its own requests only when a page is at rest. A page that polls without a pause never is. */
const REST_MS = 5000;

interface Screen {
  name: string;
  as: DemoUser;
  address: (planId: string) => string;
  /** The request that repeats while the screen polls. */
  request: RegExp;
}

const SCREENS: readonly Screen[] = [
  {
    name: 'the live monitor',
    as: 'admin',
    address: (planId) => `/browse/branches/1/monitor/job-production-plan-monitoring?planId=${planId}`,
    request: /production-incident-detectors/,
  },
  { name: "a driver's day", as: 'driver', address: () => '/now', request: /trucker-shift-sets/ },
];

/** Runs in the page. `endPauses()` ends those between two polls, but not the ten minutes after which a user counts as gone. */
function holdPauses(): void {
  const start = window.setTimeout.bind(window);
  const cancel = window.clearTimeout.bind(window);
  const pauses = new Map<number | undefined, () => void>();

  Object.assign(window, {
    setTimeout(work: () => void, delay = 0, ...values: unknown[]) {
      const timer = start(work, delay, ...values);
      if (delay >= 10_000 && delay < 600_000) pauses.set(timer, work);
      return timer;
    },
    clearTimeout(timer?: number) {
      pauses.delete(timer);
      cancel(timer);
    },
    endPauses() {
      const ended = [...pauses];
      for (const [timer, work] of ended) {
        clearTimeout(timer);
        work();
      }
    },
  });
}

/** Counts what inherits from the store's records, and then the heap without its garbage. */
async function memoryOf(page: Page) {
  const browser = await page.context().newCDPSession(page);

  async function instancesOf(prototypeObjectId = '') {
    const { objects } = await browser.send('Runtime.queryObjects', { prototypeObjectId });
    return async (read: string, returnByValue: boolean) => {
      const functionDeclaration = `function () { return ${read} }`;
      const call = { objectId: objects.objectId, functionDeclaration, returnByValue };
      return (await browser.send('Runtime.callFunctionOn', call)).result;
    };
  }

  const { result } = await browser.send('Runtime.evaluate', { expression: 'Object.prototype' });
  const readObjects = await instancesOf(result.objectId);
  const record = await readObjects(`this.find((each) => Object.hasOwn(each, 'unloadRecord'))`, false);
  const readRecords = await instancesOf(record.objectId);
  const records = Number((await readRecords('this.length', true)).value);
  // Otherwise the elements that this session has inspected would stay in memory.
  await browser.detach();

  const emptied = await page.context().newCDPSession(page);
  await emptied.send('HeapProfiler.collectGarbage');
  const { usedSize } = await emptied.send('Runtime.getHeapUsage');
  await emptied.detach();

  return { records, bytes: usedSize };
}

function measureScreen({ name, as, address, request }: Screen): Promise<Figure[]> {
  return withBrowser(
    async ({ page, url, demo }) => {
      const open = new Set<Request>();
      let polls = 0;
      page.on('request', (sent) => open.add(sent));
      page.on('requestfailed', (sent) => open.delete(sent));
      page.on('requestfinished', (sent) => {
        open.delete(sent);
        if (request.test(sent.url())) polls += 1;
      });

      async function memoryAfter(count: number) {
        while (polls < count) {
          // The time limit of a running request is a pause too.
          if (open.size === 0) await page.evaluate('endPauses()');
          await page.waitForTimeout(20);
        }
        // Otherwise, the memory would include responses that the page is still reading.
        await page.waitForTimeout(REST_MS);
        return memoryOf(page);
      }

      await page.addInitScript(holdPauses);
      const loaded = page.waitForResponse((response) => request.test(response.url()), { timeout: 120_000 });
      await page.goto(`${url}/#${address(livePlanOf(demo.db).id)}`);
      await loaded;
      await page.evaluate('endPauses()');
      await page.waitForTimeout(REST_MS);

      const early = await memoryAfter(EARLY);
      const late = await memoryAfter(LATE);

      const against = `after ${LATE} polls, against ${EARLY}`;
      return [
        {
          name: `Records of ${name} ${against}`,
          value: late.records / early.records,
          budget: 1,
          unit: 'times',
        },
        { name: `Heap of ${name} ${against}`, value: late.bytes / early.bytes, budget: 1.1, unit: 'times' },
      ];
    },
    { as },
  );
}

export async function measure(): Promise<Figure[]> {
  const figures: Figure[] = [];
  for (const screen of SCREENS) figures.push(...(await measureScreen(screen)));
  return figures;
}
