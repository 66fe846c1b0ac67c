import { flushSync } from 'react-dom';

const FIELDS = '[data-control]:not(:disabled)';

/** What a button adds is filled in next, so the focus goes on to its first field. */
export function leadIntoField(add: () => void): void {
  // On a phone a field brings up the keyboard, over what the user is looking at.
  if (matchMedia('(pointer: coarse)').matches) return add();

  const known = new Set(document.querySelectorAll(FIELDS));
  flushSync(add);
  const fields = [...document.querySelectorAll<HTMLElement>(FIELDS)];
  fields.find((field) => !known.has(field))?.focus();
}
