type TextElement = HTMLInputElement | HTMLTextAreaElement;

/** A ref for an element that takes the focus when it appears: `ref={isNew ? autofocus : undefined}`. */
export function autofocus(element: HTMLElement | null): void {
  element?.focus();
}

/** A ref for an input whose text the user will replace. */
export function focusAndSelect(element: TextElement | null) {
  if (!element) return undefined;

  element.focus();

  // The click that opened the input would otherwise undo the selection.
  const timer = setTimeout(() => element.select());

  return () => clearTimeout(timer);
}

/** A ref for an input whose whole text a click selects, such as one that shows a link to copy. */
export function selectOnClick(element: TextElement | null) {
  if (!element) return undefined;

  const select = () => element.select();
  element.addEventListener('click', select);

  return () => element.removeEventListener('click', select);
}
