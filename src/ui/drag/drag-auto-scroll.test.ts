import { expect, test, vi } from 'vitest';
import { dragAutoScroll } from './drag-auto-scroll';

test.each([
  { at: 0.1, page: -5, list: 0 },
  { at: 0.25, page: 0, list: -5 },
  { at: 0.45, page: 0, list: 0 },
  { at: 0.7, page: 0, list: 5 },
  { at: 0.9, page: 5, list: 0 },
])('a drag at $at of the height scrolls the page by $page and the list by $list', ({ at, page, list }) => {
  const height = window.innerHeight;
  const scrollBy = vi.spyOn(window, 'scrollBy').mockReturnValue();
  const target = Object.defineProperties(document.createElement('ul'), {
    scrollHeight: { value: 5000 },
    getBoundingClientRect: { value: () => ({ top: 0.1 * height, bottom: 0.85 * height }) },
  });
  target.scrollTop = 100;
  const preventDefault = vi.fn();

  dragAutoScroll({ clientY: at * height, target, preventDefault });

  expect(scrollBy.mock.calls).toEqual(page ? [[0, page]] : []);
  expect(target.scrollTop - 100).toBe(list);
  expect(preventDefault).toHaveBeenCalled();
});
