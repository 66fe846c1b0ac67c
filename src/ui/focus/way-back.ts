import { useState } from 'react';

const CONTROLS = 'a, button, input, textarea';
const OPENED = '[aria-haspopup][aria-expanded=true]';

/** Returns an element and the elements around it, from the inside out, up to the page's frame. */
function outwardFrom(element: Element | null | undefined): Element[] {
  return !element || element.matches('body, body > *')
    ? []
    : [element, ...outwardFrom(element.parentElement)];
}

/** Returns the element, then its neighbors below it, then those above it, the nearest first. Controls are left out. */
function withNeighbors(place: Element): Element[] {
  const all = [...(place.parentElement?.children ?? [])];
  const index = all.indexOf(place);
  const neighbors = [...all.slice(index + 1), ...all.slice(0, index).reverse()];

  return [place, ...neighbors.filter((each) => !each.matches(CONTROLS))];
}

function takesFocus(place: Element): place is HTMLElement {
  if (!(place instanceof HTMLElement)) return false;

  // Without a `tabIndex`, only a control can have the focus.
  if (place.tabIndex < 0) place.tabIndex = -1;
  place.focus({ preventScroll: true });
  return document.activeElement === place;
}

/**
 * Remembers the focused element, and returns a function that focuses it again. If the element no longer exists, the next one gets
 * the focus, or the one before it, or the one around them. This is never another button, because a second Enter would press it.
 * Tab then goes on from there.
 */
function wayBack(): () => HTMLElement | null {
  const { activeElement } = document;
  // A menu item disappears with its menu. Then the button that opened the menu comes next.
  const opener = [...document.querySelectorAll(OPENED)].at(-1);
  const around = [...outwardFrom(activeElement), ...outwardFrom(opener)];
  const places = around.flatMap(withNeighbors);
  const { top = 0, bottom = 0 } = activeElement?.getBoundingClientRect() ?? {};
  const isInView = top < window.innerHeight && bottom >= 0;

  return () => {
    const place = places.find(takesFocus) ?? null;
    // A long row may begin above the view. The next row would then be out of sight.
    if (isInView && place?.matches('li, tr') && !around.includes(place))
      place.scrollIntoView({ block: 'nearest' });

    return place;
  };
}

/** Returns the `restoreFocus` of a dialog or a menu. */
export function useWayBack(isOpen: boolean): () => HTMLElement | null {
  const [last, setLast] = useState({ isOpen: false, goBack: (): HTMLElement | null => null });
  if (isOpen !== last.isOpen) setLast({ isOpen, goBack: isOpen ? wayBack() : last.goBack });

  return last.goBack;
}

/** A `ref` for a row or a button. If it disappears while it has the focus, the focus goes on, such as to the next row. */
export function handsOnFocus(row: HTMLElement | null): (() => void) | undefined {
  if (!row) return undefined;

  return () => {
    if (!row.contains(document.activeElement)) return;

    const goOn = wayBack();
    queueMicrotask(() => document.activeElement === document.body && goOn());
  };
}
