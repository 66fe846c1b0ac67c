import { createContext, type DOMAttributes, use, useLayoutEffect } from 'react';
import { EntriesContext } from './entries';

/** True within a field that saves at once. Its changes never wait for a button. */
export const SavesItself = createContext(false);

const TYPED_CONTROL = 'textarea[data-control], input[data-control]:not([type=checkbox], [type=radio])';

/** Returns whether the user can type into this element. */
export function isTyped(target: EventTarget): boolean {
  return target instanceof Element && target.matches(TYPED_CONTROL);
}

/** Reports to the dialog around a field what the user types. Returns the handlers for the frame of the field. */
export function useEntry(id: string, value: unknown, savesItself: boolean): DOMAttributes<HTMLElement> {
  const entries = use(EntriesContext);
  useLayoutEffect(() => entries?.follow(id, value), [entries, id, value]);

  if (!entries?.countsTyping || savesItself) return {};
  return { onInputCapture: ({ target }) => isTyped(target) && entries.touch(id, value) };
}
