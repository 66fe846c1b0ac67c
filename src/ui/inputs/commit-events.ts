import type { KeyboardEvent } from 'react';

/**
 * Whether a key only completes a character, as Enter does in Japanese. Browsers then give it the code 229. The event's `isComposing`
 * would not do: on an Android phone, it is true after each typed word, so "Go" would leave out a day that was typed as "12/24".
 */
export function completesCharacter({ keyCode }: KeyboardEvent): boolean {
  return keyCode === 229;
}

/** Returns a key handler for Enter. */
export function onEnter<Target extends Element>(handle: (event: KeyboardEvent<Target>) => void) {
  return (event: KeyboardEvent<Target>) => {
    if (event.key === 'Enter' && !completesCharacter(event)) handle(event);
  };
}

/** Returns handlers that call `commit` when the user leaves a one-line input or presses Enter. */
export function commitEvents(commit: (() => void) | undefined) {
  return { onBlur: () => commit?.(), onKeyDown: onEnter(() => commit?.()) };
}
