import { type RefObject, useEffect, useEffectEvent } from 'react';

/** Of several forms in view, the one being typed in; else the last that no dialog covers. */
function formInUse(): Element | undefined {
  const forms = [...document.querySelectorAll('form[data-takes-shortcut]')];

  return (
    forms.find((form) => form.contains(document.activeElement)) ??
    forms.findLast((form) => !form.closest('[inert], [aria-hidden="true"], [hidden]'))
  );
}

/** Ctrl+S or ⌘S, anywhere on the page, submits one form once. */
export function useSaveShortcut(form: RefObject<HTMLFormElement | null>, submit: () => void): void {
  const onKeyDown = useEffectEvent((event: KeyboardEvent) => {
    const isShortcut = (event.ctrlKey || event.metaKey) && !event.altKey && event.key.toLowerCase() === 's';
    if (!isShortcut || event.defaultPrevented || formInUse() !== form.current) return;

    event.preventDefault();
    if (event.repeat) return;

    // Some inputs hand over what was typed only when they are left.
    const focused = document.activeElement;
    if (focused instanceof HTMLElement) {
      focused.blur();
      focused.focus({ preventScroll: true });
    }

    submit();
  });

  useEffect(() => {
    // Capturing, since controls keep the keys pressed in them to themselves.
    document.addEventListener('keydown', onKeyDown, true);
    return () => document.removeEventListener('keydown', onKeyDown, true);
  }, []);
}
