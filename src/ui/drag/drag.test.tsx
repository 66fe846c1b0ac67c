/*
 * Tests dragging at three levels. The first test works the gallery's plan board by keys alone. The
 * second sends single pointer events to a small board with nested targets, and checks whether a
 * drop, a click or nothing comes out. The third asks nextTarget for neighbours among boxes at set
 * positions, without a Drag.
 */
import { act, fireEvent, screen, within } from '@testing-library/react';
import { dragByKeys } from '@testing/drag-by-keys';
import { renderKit } from '@testing/render-kit';
import { expect, onTestFinished, test, vi } from 'vitest';
import { Drag } from './drag';
import { DragLayer } from './drag-layer';
import { MovingAndCopying } from './drag.gallery';
import { Draggable } from './draggable';
import { DropTarget } from './drop-target';
import { HOLD_MS } from './follow-pointer';
import { nextTarget } from './next-target';

/**
 * Reads each card's text from the parent of its grip. A day without cards gives an empty list.
 */
const namesOn = (day: string) =>
  within(screen.getByRole('region', { name: day }))
    .queryAllByRole('button')
    .map((handle) => handle.parentElement?.textContent);

test('by keys a card is moved with the focus, copied by a letter, and not dropped where it is refused', async () => {
  const { user } = renderKit(<MovingAndCopying />);

  await dragByKeys(user, 'Elm Court', 'Move to Monday');
  expect(namesOn('Monday')).toEqual(['Elm Court']);
  expect(screen.getByRole('button', { name: 'Pick up Elm Court' })).toHaveFocus();

  // Enter picks the card up on Monday, the last day, so Tab wraps round to Friday, where c copies
  // it.
  await user.keyboard('{Enter}{Tab}c');
  expect(namesOn('Friday')).toEqual(['Oak Lane', 'Elm Court (copy)']);

  // Sunday offers a drop without perform, so the card must stay on Monday.
  await dragByKeys(user, 'Elm Court', 'The plant is closed');
  await user.keyboard('{Enter}{Tab}{Escape}');
  expect(namesOn('Monday')).toEqual(['Elm Court']);
  expect(screen.queryByText(/Escape cancels/)).toBeNull();
});

const HOLD = 'hold';

test.each([
  { story: 'a mouse that moves drops', type: 'mouse', steps: ['move'], calls: ['outer'] },
  { story: 'a mouse that rests clicks', type: 'mouse', steps: [HOLD], calls: ['click'] },
  { story: 'Escape neither drops nor clicks', type: 'mouse', steps: ['move', 'escape'], calls: [] },
  { story: 'a finger that holds first drops', type: 'touch', steps: [HOLD, 'move'], calls: ['outer'] },
  {
    story: 'a finger that moves first is left alone',
    type: 'touch',
    steps: ['move', HOLD],
    calls: ['click'],
  },
  { story: 'a touch that the system takes over ends', type: 'touch', steps: [HOLD, 'cancel'], calls: [] },
] as const)('$story', ({ type, steps, calls }) => {
  const drag = new Drag<string>((name) => name);
  const called: string[] = [];

  renderKit(
    <DropTarget drag={drag} offer={() => [{ label: 'Drop', perform: () => called.push('outer') }]}>
      <DropTarget drag={drag} offer={() => []}>
        Takes nothing
      </DropTarget>
      <Draggable drag={drag} dragId="card" cargo={() => 'Cargo'}>
        <button onClick={() => called.push('click')}>Card</button>
      </Draggable>
      <DragLayer drag={drag} />
    </DropTarget>,
  );
  // Wherever the pointer goes, it is over the inner target. That one offers nothing, so the drop
  // has to reach the outer one.
  vi.spyOn(document, 'elementFromPoint').mockReturnValue(screen.getByText('Takes nothing'));
  // Only these timers are faked, so that the hold step can let HOLD_MS pass at once.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());

  const card = screen.getByText('Card');
  const pointer = { pointerId: 1, pointerType: type, clientX: 300, clientY: 300 };
  const acts = {
    hold: () => act(() => void vi.advanceTimersByTime(HOLD_MS)),
    move: () => fireEvent.pointerMove(card, { ...pointer, clientY: 340 }),
    escape: () => fireEvent.keyDown(card, { key: 'Escape' }),
    cancel: () => fireEvent.pointerCancel(card, pointer),
  };

  fireEvent.pointerDown(card, pointer);
  for (const step of steps) acts[step]();
  fireEvent.pointerUp(card, pointer);
  // A browser sends a click after the release, but fireEvent does not, so the test sends it. After
  // a drag it must not reach the button.
  fireEvent.click(card, { detail: 1 });
  expect(called).toEqual(calls);
  expect(drag.cargo).toBeNull();

  // The next press, even elsewhere, must end that suppression, so this click counts in every case.
  fireEvent.pointerDown(document.body, pointer);
  fireEvent.click(card, { detail: 1 });
  expect(called).toEqual([...calls, 'click']);
});

// a b c    with "inner" inside a
// d
test.each([
  ['a', 'right', 'b'],
  ['a', 'down', 'd'],
  ['a', 'up', undefined],
  ['a', 'next', 'inner'],
  ['inner', 'right', 'b'],
  ['c', 'right', 'd'],
  ['c', 'down', 'd'],
  ['d', 'right', undefined],
  ['d', 'left', 'c'],
  ['d', 'next', 'a'],
] as const)('from %s, %s leads to %s', (from, step, expected) => {
  const board = document.createElement('div');
  const box = (id: string, x: number, y: number, parent: Element = board) =>
    Object.assign(parent.appendChild(document.createElement('div')), {
      id,
      // Fixed rectangles replace the layout, with a gap of one pixel: a ends at 100 and b starts
      // at 101.
      getBoundingClientRect: () => new DOMRect(x, y, 100, 100),
    });
  const a = box('a', 0, 0);
  const boxes = {
    a,
    b: box('b', 101, 0),
    c: box('c', 202, 0),
    d: box('d', 0, 101),
    inner: box('inner', 0, 0, a),
  };

  // The list holds inner last, yet next must lead from a to inner and from d back to a, so the
  // order in the document decides.
  expect(nextTarget(Object.values(boxes), boxes[from], step)?.id).toBe(expected);
});
