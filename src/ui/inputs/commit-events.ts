import type { KeyboardEvent } from 'react';

/** A key handler for Enter alone. Enter that ends the composing of a character does not count. */
export function onEnter<Target extends Element>(handle: (event: KeyboardEvent<Target>) => void) {
  return (event: KeyboardEvent<Target>) => {
    if (event.key === 'Enter' && !event.nativeEvent.isComposing) handle(event);
  };
}

/** Typing in a one-line input is done when the user leaves it or presses Enter. */
export function commitEvents(commit: (() => void) | undefined) {
  return { onBlur: () => commit?.(), onKeyDown: onEnter(() => commit?.()) };
}
