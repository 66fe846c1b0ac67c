import { createContext, type DOMAttributes, type SyntheticEvent, use, useLayoutEffect } from 'react';
import { EntriesContext } from './entries';

/** True within a field that saves at once, whose changes are never waiting for a button. */
export const SavesItself = createContext(false);

const TYPED_CONTROL = 'textarea[data-control], input[data-control]:not([type=checkbox], [type=radio])';

/** Reports a field's changes to the form or dialog round it. Returns the handlers for the field's frame. */
export function useEntry(id: string, value: unknown, savesItself: boolean): DOMAttributes<HTMLElement> {
  const entries = use(EntriesContext);
  useLayoutEffect(() => entries?.follow(id, value), [entries, id, value]);

  if (!entries || savesItself) return {};

  const touch = () => entries.touch(id, value);
  const touchIfTyped = ({ target }: SyntheticEvent) =>
    target instanceof Element && target.matches(TYPED_CONTROL) && touch();

  return entries.counts === 'typing'
    ? { onInputCapture: touchIfTyped }
    : { onInputCapture: touch, onKeyDownCapture: touch, onPointerDownCapture: touch, onClickCapture: touch };
}
