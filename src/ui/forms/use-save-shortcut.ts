import { type RefObject, useEffect, useEffectEvent } from 'react';

/** Returns the form in which the user is typing. If there is none, it returns the last form that no dialog covers. */
function formInUse(): Element | undefined {
  const forms = [...document.querySelectorAll('form[data-takes-shortcut]')];

  return (
    forms.find((form) => form.contains(document.activeElement)) ??
    forms.findLast((form) => !form.closest('[inert], [aria-hidden="true"], [hidden]'))
  );
}

/** Submits the form when the user presses Ctrl+S or ⌘S, anywhere on the page. If several forms listen, only one is submitted. */
export function useSaveShortcut(form: RefObject<HTMLFormElement | null>, submit: () => void): void {
  const onKeyDown = useEffectEvent((event: KeyboardEvent) => {
    const isShortcut = (event.ctrlKey || event.metaKey) && !event.altKey && event.key.toLowerCase() === 's';
    if (!isShortcut || event.defaultPrevented || formInUse() !== form.current) return;

    event.preventDefault();
    if (event.repeat) return;

    // Some inputs report their text only when they lose the focus.
    const focused = document.activeElement;
    if (focused instanceof HTMLElement) {
      focused.blur();
      focused.focus({ preventScroll: true });
    }

    submit();
  });

  useEffect(() => {
    // Listen in the capture phase, because some controls stop the keys that are pressed in them.
    document.addEventListener('keydown', onKeyDown, true);
    return () => document.removeEventListener('keydown', onKeyDown, true);
  }, []);
}
