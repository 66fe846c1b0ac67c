import { flushSync } from 'react-dom';

const FIELDS = '[data-control]:not(:disabled)';

/** Runs a button's action. If that adds a field, or replaces the button by one, the field gets the focus. */
export function leadIntoField(button: Element, isAdding: boolean, act: () => void): void {
  // On a phone, do not focus the field, because the keyboard would cover what the user is looking at.
  if (matchMedia('(pointer: coarse)').matches) return act();

  const known = new Set(document.querySelectorAll(FIELDS));
  flushSync(act);
  if (!isAdding && button.isConnected) return;

  const added = [...document.querySelectorAll<HTMLElement>(FIELDS)].filter((field) => !known.has(field));
  // A field with `takesFocus` has the focus already.
  if (!added.some((field) => field === document.activeElement)) added[0]?.focus();
}
