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

/**
 * Calls `commit` when the user leaves a field. If they leave it by pressing a button, this waits until they release it. Otherwise, a
 * line that now appears could move the button away from the pointer, and the click would miss it.
 */
export function commitOnLeave(commit: () => void): void {
  // Browsers do not report the release of a disabled button.
  if (!document.querySelector('button:enabled:active')) return commit();

  const listening = new AbortController();
  const options = { capture: true, signal: listening.signal };
  function finish() {
    listening.abort();
    commit();
  }

  window.addEventListener('mouseup', finish, options);
  // After a long press on a phone, browsers report only a click.
  window.addEventListener('click', finish, options);
}

/** Returns handlers that call `commit` when the user leaves a one-line input or presses Enter. */
export function commitEvents(commit: () => void) {
  return { onBlur: () => commitOnLeave(commit), onKeyDown: onEnter(commit) };
}
