import type { Page } from '@playwright/test';

export const OVERLAY = 'body > :not(#root) :is([role$="dialog"], [role="menu"], [role="listbox"])';

/** The outermost elements that the last press has brought onto the page. */
export const REVEALED = '[data-revealed]';

const OPENERS = 'button[aria-haspopup], [role="menuitem"]:not([href])';
const BUTTONS = 'button:not([type="submit"], :is(h2, h3, h4) > *, [role="grid"] *)';

/** The names of the buttons of a screen, or of the frame around it. */
export function buttonsOf(page: Page, { withFrame = false } = {}): Promise<string[]> {
  return namesOf(page, `${withFrame ? '#root' : 'main'} ${BUTTONS}`);
}

/** Of what has been revealed, only what opens something further: never a button that confirms. */
export function revealedOpeners(page: Page): Promise<string[]> {
  return namesOf(page, `${REVEALED} :is(${OPENERS})`);
}

/** Presses the topmost control of that name, and returns whether there was one. */
export async function press(page: Page, name: string): Promise<boolean> {
  const selector = `:is(${BUTTONS}, ${OPENERS})`;
  const index = (await namesOf(page, selector)).lastIndexOf(name);
  if (index < 0) return false;

  await usable(page, selector).evaluateAll((controls: HTMLElement[], at) => {
    for (const element of document.querySelectorAll('body *')) {
      element.removeAttribute('data-revealed');
      Object.assign(element, { wasThere: true });
    }

    controls[at]?.focus();
    controls[at]?.click();
  }, index);

  return true;
}

/** Call it once the page has come to rest after a press. Returns whether anything has appeared. */
export function markRevealed(page: Page): Promise<boolean> {
  return page.evaluate(() => {
    const isNew = (element: Element | null) =>
      element && element !== document.body && !('wasThere' in element);
    const roots = [
      ...document.querySelectorAll('body :not([data-live-announcer], [data-live-announcer] *)'),
    ].filter((each) => isNew(each) && !isNew(each.parentElement));

    for (const root of roots) root.toggleAttribute('data-revealed', true);
    return roots.length > 0;
  });
}

/** Without what people have typed and without figures, so that the like buttons of all rows have one name. */
function namesOf(page: Page, selector: string): Promise<string[]> {
  return usable(page, selector).evaluateAll((controls: HTMLElement[]) =>
    controls.map((control) => {
      const labels = control.ariaLabelledByElements?.map((label) => label.textContent).toReversed();
      const name = control.ariaLabel || labels?.join(' ') || control.innerText;
      const words = name
        .replaceAll(/[\d\s]+/g, ' ')
        .trim()
        .split(' ');

      return words.slice(0, name.includes('</textarea>') ? 1 : 12).join(' ');
    }),
  );
}

function usable(page: Page, selector: string) {
  return page.locator(`${selector}:not(:disabled, [aria-disabled="true"], [inert] *):visible`);
}
