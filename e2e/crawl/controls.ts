import type { Page } from '@playwright/test';

const LAYER = 'body > :not(#root) :is([role$="dialog"], [role="menu"], [role="listbox"])';

/** A dialog may spend the first on something in it, such as a list of suggestions. */
const MOST_ESCAPES = 3;

const OPENERS = 'button[aria-haspopup], [role="menuitem"]:not([href])';
const BUTTONS = 'button:not([type="submit"], :is(h2, h3, h4) > *, [role="grid"] *)';

/** All buttons of a screen. */
export const ON_THE_SCREEN = `main ${BUTTONS}`;
export const WITH_THE_FRAME = `#root ${BUTTONS}`;

/** What the press at this depth has brought onto the page: its outermost elements. */
export const revealedAt = (depth: number) => `[data-revealed="${depth}"]`;

/**
 * What to press in it. In a section of the screen that is every button, as on the screen itself; in a dialog or a menu
 * only what opens something further, and never a button that confirms.
 */
export const controlsAt = (depth: number) =>
  `:is(main ${revealedAt(depth)} ${BUTTONS}, ${revealedAt(depth)} :is(${OPENERS}))`;

/** Their accessible names, in the order of the page. */
export function namesOf(page: Page, controls: string): Promise<string[]> {
  return usable(page, controls).evaluateAll((elements: HTMLElement[]) =>
    elements.map((control) => {
      const labels = control.ariaLabelledByElements?.map((label) => label.textContent).toReversed();
      return control.ariaLabel || labels?.join(' ') || control.innerText;
    }),
  );
}

/** Presses one of them. */
export async function press(page: Page, controls: string, index: number): Promise<void> {
  await usable(page, controls).evaluateAll((elements: HTMLElement[], at) => {
    // What is folded away counts as new once it shows.
    for (const element of document.querySelectorAll('body, body *'))
      Object.assign(element, { wasThere: element.checkVisibility() });

    elements[at]?.focus();
    elements[at]?.click();
  }, index);
}

/** Call it once the page has come to rest after a press. Returns whether anything has appeared. */
export function markRevealed(page: Page, depth: number): Promise<boolean> {
  return page.evaluate((mark) => {
    const isNew = (element: Element & { wasThere?: boolean }) =>
      !element.wasThere && element.checkVisibility();
    // A button's icon may change, such as that of a sorted column.
    const roots = [
      ...document.querySelectorAll('body :not([data-live-announcer], [data-live-announcer] *, svg, svg *)'),
    ].filter((each) => isNew(each) && !isNew(each.parentElement ?? each));

    for (const old of document.querySelectorAll(`[data-revealed="${mark}"]`))
      old.removeAttribute('data-revealed');
    for (const root of roots) root.setAttribute('data-revealed', String(mark));
    return roots.length > 0;
  }, depth);
}

/** Closes what the press at this depth has opened, and what has been opened from there. */
export async function closeRevealed(page: Page, depth: number): Promise<void> {
  const itself = `:is(${revealedAt(depth)}, ${revealedAt(depth)} *)`;
  const layers = page.locator(`${LAYER}${itself}`);

  for (let escapes = 0; escapes < MOST_ESCAPES && (await layers.count()) > 0; escapes++) {
    await page.keyboard.press('Escape');
    await page.evaluate(() => new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve, 30))));
  }

  // An editor in the page.
  await page
    .locator(`main form button${itself}`, { hasText: /^Cancel$/ })
    .evaluateAll((buttons: HTMLElement[]) => buttons.forEach((button) => button.click()));
}

function usable(page: Page, controls: string) {
  return page.locator(`${controls}:not(:disabled, [aria-disabled="true"], [inert] *):visible`);
}
