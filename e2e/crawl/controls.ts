import type { Page } from '@playwright/test';

const LAYER = 'body > :not(#root) :is([role$="dialog"], [role="menu"], [role="listbox"])';

/** A dialog may spend the first on something in it, such as a list of suggestions. */
const MOST_ESCAPES = 3;

/** A switch, an answer or a chosen row may bring up further fields and buttons. */
const BOXES = 'input:is([type="checkbox"], [type="radio"])';
const OPENERS = `${BOXES}, button[aria-haspopup], [role="menuitem"]:not([href])`;
const BUTTONS = `:is(${BOXES}, button:not([type="submit"], :is(h2, h3, h4) > *, [role="grid"] *))`;

/** All buttons and boxes of a screen. */
export const ON_THE_SCREEN = `main ${BUTTONS}`;
export const WITH_THE_FRAME = `#root ${BUTTONS}`;

/** Finds the outermost elements that the press at this depth has added to the page. */
export const revealedAt = (depth: number) => `[data-revealed="${depth}"]`;

/**
 * Finds the controls to press next, among those that the last press has added. In a section of the screen these are all buttons. In a
 * dialog or a menu they are only the controls that open something else, never a button that confirms.
 */
export const controlsAt = (depth: number) =>
  `:is(main ${revealedAt(depth)} ${BUTTONS}, ${revealedAt(depth)} :is(${OPENERS}))`;

/** In the page: the controls that were named last. Each look into the page costs more than what it does there. */
declare const namedControls: readonly HTMLElement[];

/** Returns the accessible names of the controls that can be pressed, in the order of the page. */
export function nameControls(page: Page, selector: string): Promise<string[]> {
  return page.evaluate((controls) => {
    const elements = [
      ...document.querySelectorAll<HTMLButtonElement>(
        `:is(${controls}):not(:disabled, [aria-disabled="true"], [inert] *)`,
      ),
    ].filter((control) => control.offsetWidth > 0 && control.checkVisibility({ visibilityProperty: true }));

    Object.assign(window, { namedControls: elements });

    return elements.map((control) => {
      const labels = control.ariaLabelledByElements?.map((label) => label.textContent).toReversed();
      return (
        control.ariaLabel || labels?.join(' ') || control.innerText || control.labels[0]?.innerText || ''
      );
    });
  }, selector);
}

/** Presses one of the controls that were named last. */
export async function press(page: Page, index: number): Promise<void> {
  await page.evaluate((at) => {
    // An element that was hidden counts as new once it shows.
    for (const element of document.querySelectorAll('body, body *'))
      Object.assign(element, { wasThere: element.checkVisibility() });

    namedControls[at]?.focus();
    namedControls[at]?.click();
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
  const layer = `${LAYER}${itself}`;

  let isOpen = await page.evaluate(
    ({ editorButtons, layers }) => {
      for (const button of document.querySelectorAll<HTMLElement>(editorButtons))
        if (button.innerText === 'Cancel') button.click();
      return document.querySelector(layers) !== null;
    },
    { editorButtons: `main form button${itself}`, layers: layer },
  );

  for (let escapes = 0; isOpen && escapes < MOST_ESCAPES; escapes++) {
    await page.keyboard.press('Escape');
    isOpen = await page.evaluate(async (layers) => {
      await new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve, 30)));
      return document.querySelector(layers) !== null;
    }, layer);
  }
}
