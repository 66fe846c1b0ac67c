import { uniq } from '@lib/lists/uniq';
import { fireEvent } from '@testing-library/react';
import type { Client } from './clients';

/** The name of a button, a box or an option, which is pressed; or a field with what is typed into it. */
export type Step = string | RegExp | readonly [field: string | RegExp, text: string];

const CONTROLS =
  'button, input, textarea, [role="option"], [role="menuitem"], [role="menuitemradio"], [role="radio"], a[href]';

/** Takes the steps one after another. Returns what is wrong if the screen does not offer one. */
export async function take(steps: readonly Step[], client: Client): Promise<string | undefined> {
  for (const step of steps) {
    const isText = Array.isArray(step);
    const control = findControl(isText ? step[0] : (step as string | RegExp));
    if (!control) return `There is no ${String(step)} among: ${controlNames()}`;

    await client.act(() => {
      if (isText) {
        fireEvent.change(control, { target: { value: step[1] } });
        fireEvent.blur(control);
      } else {
        control.focus();
        control.click();
      }
    });
  }
  return undefined;
}

/** While a dialog or a menu is open, nothing else can be pressed. */
function findControl(name: string | RegExp): HTMLElement | undefined {
  return controls().find((control) => {
    const own = nameOf(control);
    return typeof name === 'string' ? own === name : name.test(own);
  });
}

function controls(): HTMLElement[] {
  return [...document.querySelectorAll<HTMLElement>(CONTROLS)].filter(
    (control) =>
      !control.matches(
        ':disabled, [aria-disabled="true"], [aria-hidden="true"] *, [inert] *, nav *, header *',
      ),
  );
}

export function controlNames(): string {
  return uniq(controls().map(nameOf)).join(' | ');
}

function nameOf(control: HTMLElement): string {
  const labelled = (control.getAttribute('aria-labelledby') ?? '')
    .split(' ')
    .map((id) => document.getElementById(id)?.textContent);
  const labels = control instanceof HTMLInputElement ? [...(control.labels ?? [])] : [];
  const name =
    control.getAttribute('aria-label') ??
    (labelled.join(' ').trim() || labels.map((label) => label.textContent).join(' ') || control.textContent);

  return name.replaceAll(/\s+/g, ' ').trim();
}
