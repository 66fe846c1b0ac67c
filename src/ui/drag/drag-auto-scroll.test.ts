/*
 * Puts a pointer at six places over a list in a faked layout and checks how far a single call of
 * dragAutoScroll moves the page and the list.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { dragAutoScroll } from './drag-auto-scroll';

test.each([
  { x: 500, at: 0.1, page: -5, down: 0, across: 0 },
  { x: 500, at: 0.25, page: 0, down: -5, across: 0 },
  { x: 500, at: 0.45, page: 0, down: 0, across: 0 },
  { x: 990, at: 0.45, page: 0, down: 0, across: 5 },
  { x: 500, at: 0.7, page: 0, down: 5, across: 0 },
  { x: 500, at: 0.9, page: 5, down: 0, across: 0 },
])(
  'a drag at $x px and $at of the height scrolls the page by $page, and the list by $down and $across',
  ({ x, at, page, down, across }) => {
    const height = window.innerHeight;
    // The faked page has to move for real, because dragAutoScroll compares scrollY before and
    // after, and holds the list's vertical position if it changed.
    let scrollY = 100;
    vi.spyOn(window, 'scrollY', 'get').mockImplementation(() => scrollY);
    vi.spyOn(window, 'scrollBy').mockImplementation((_, y) => void (scrollY += y));

    const list = Object.defineProperties(document.body.appendChild(document.createElement('ul')), {
      scrollHeight: { value: 5000 },
      getBoundingClientRect: {
        // With the default threshold of 20 percent, a pointer at 0.25 is only 0.15 below the
        // list's top, yet clear of the page's edge.
        value: () => ({ top: 0.1 * height, bottom: 0.85 * height, left: 0, right: 1000 }),
      },
    });
    onTestFinished(() => list.remove());
    list.style.overflow = 'auto';
    list.scrollTop = 100;
    const target = list.appendChild(document.createElement('li'));

    dragAutoScroll({ clientX: x, clientY: at * height, target });

    expect([scrollY - 100, list.scrollTop - 100, list.scrollLeft]).toEqual([page, down, across]);
  },
);
