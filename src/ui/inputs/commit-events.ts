import type { KeyboardEvent } from 'react';

/** Returns a key handler for Enter. It ignores an Enter that only completes a composed character, such as in Japanese. */
export function onEnter<Target extends Element>(handle: (event: KeyboardEvent<Target>) => void) {
  return (event: KeyboardEvent<Target>) => {
    if (event.key === 'Enter' && !event.nativeEvent.isComposing) handle(event);
  };
}

/** Returns handlers that call `commit` when the user leaves a one-line input or presses Enter. */
export function commitEvents(commit: (() => void) | undefined) {
  return { onBlur: () => commit?.(), onKeyDown: onEnter(() => commit?.()) };
}
