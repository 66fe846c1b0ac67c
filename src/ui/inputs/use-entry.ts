import { createContext, type DOMAttributes, use, useLayoutEffect } from 'react';
import { EntriesContext } from './entries';

/** True within a field that saves at once, whose changes are never waiting for a button. */
export const SavesItself = createContext(false);

const TYPED_CONTROL = 'textarea[data-control], input[data-control]:not([type=checkbox], [type=radio])';

/** Whether it is a field into which the user types. */
export function isTyped(target: EventTarget): boolean {
  return target instanceof Element && target.matches(TYPED_CONTROL);
}

/** Reports what is typed to the dialog round a field. Returns the handler for the field's frame. */
export function useEntry(id: string, value: unknown, savesItself: boolean): DOMAttributes<HTMLElement> {
  const entries = use(EntriesContext);
  useLayoutEffect(() => entries?.follow(id, value), [entries, id, value]);

  if (!entries?.countsTyping || savesItself) return {};
  return { onInputCapture: ({ target }) => isTyped(target) && entries.touch(id, value) };
}
