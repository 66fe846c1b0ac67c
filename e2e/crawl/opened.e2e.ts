// What a screen hides: its menus, dialogs, selects and inline editors, among hostile texts and under axe.
import { accessibilityProblems } from './accessibility-problems';
import { photograph, sidewaysScrolling } from './at-each-width';
import { buttonsOf, markRevealed, OVERLAY, press, REVEALED, revealedOpeners } from './controls';
import { crawl, type Stop } from './crawl';
import { hostileTextProblems } from './hostile-text-problems';
import { makeTextsHostile } from './make-texts-hostile';
import { MONITOR, PHONE } from './tab';

/** The frame is the same everywhere, so its own menus are opened on one screen. */
const WITH_FRAME = 'browse.branches.show.admin-toolkit';

const LEAVES_THE_CLIENT = 'Go back';

/** A menu, the dialog of one of its items, and a select in that dialog. */
const MAX_DEPTH = 3;

crawl('opened', {
  prepare: makeTextsHostile,
  timeout: 1_800_000,

  async inspect(stop) {
    // A button that saves at once may well be refused such texts.
    stop.tab.watcher.expected = { ...stop.visit.hint, expectedStatuses: [422] };
    await stop.start();

    return [...(await openEverything(stop, MONITOR)), ...(await openEverything(stop, PHONE))];
  },
});

async function openEverything(stop: Stop, size: typeof PHONE): Promise<string[]> {
  const { tab } = stop;
  const { page } = tab;

  const writes = () => tab.served.demo.requests.filter(({ method }) => method !== 'GET').length;
  let writesOnOpening = 0;

  async function afresh() {
    await stop.restart();
    await page.setViewportSize(size);
    await tab.watcher.problems();
    writesOnOpening = writes();
  }

  await afresh();
  const { address } = tab;
  const problems = new Map<string, string>();

  // For each control, the presses that lead to it. The loop goes on to those that it adds.
  const buttons = await buttonsOf(page, { withFrame: stop.screen.name === WITH_FRAME });
  const paths = new Map(buttons.filter((name) => name !== LEAVES_THE_CLIENT).map((name) => [name, [name]]));

  for (const path of paths.values()) {
    for (const problem of await follow(stop, path, { checksAccessibility: size === MONITOR })) {
      if (!problems.has(problem)) problems.set(problem, `${path.join(' > ')}: ${problem}`);
    }

    const hasLeft = tab.address !== address;
    for (const name of hasLeft || path.length === MAX_DEPTH ? [] : await revealedOpeners(page)) {
      if (!paths.has(name)) paths.set(name, [...path, name]);
    }

    if (hasLeft || writes() > writesOnOpening || !(await closeAll(stop))) await afresh();
  }

  await afresh();
  return [...problems.values()];
}

async function follow(stop: Stop, path: string[], { checksAccessibility = false }): Promise<string[]> {
  const { page } = stop.tab;
  const problems: string[] = [];

  for (const name of path) {
    if (await press(page, name)) problems.push(...(await hostileTextProblems(stop.tab)));
  }
  if (!(await markRevealed(page))) return problems;

  problems.push(...(await sidewaysScrolling(page)));
  if (checksAccessibility) problems.push(...(await accessibilityProblems(page, { within: REVEALED })));
  if (problems.length > 0)
    await photograph(page, `${stop.pictureName}-${path.join('-')}-${page.viewportSize()?.width}`);

  return problems;
}

/** Returns whether that has worked. */
async function closeAll({ tab: { page } }: Stop): Promise<boolean> {
  const overlays = page.locator(OVERLAY);

  for (let escapes = 0; escapes <= MAX_DEPTH && (await overlays.count()) > 0; escapes++) {
    await page.keyboard.press('Escape');
    await page.evaluate(() => new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve, 30))));
  }
  await page
    .locator('main form button', { hasText: /^Cancel$/ })
    .evaluateAll((buttons: HTMLElement[]) =>
      buttons.filter((button) => !('wasThere' in button)).forEach((button) => button.click()),
    );

  return (await overlays.count()) === 0;
}
