import { act, renderHook } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { useHoveredItem } from './use-hovered-item';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

test('an item counts once the pointer rests on it, and a little longer than it does', () => {
  const [first, second] = [{ id: '1' }, { id: '2' }];
  const { result } = renderHook(() => useHoveredItem<{ id: string }>());
  const wait = (ms: number) => act(() => void vi.advanceTimersByTime(ms));

  result.current.mouseOver(first);
  wait(99);
  result.current.mouseOver(second);
  wait(99);
  expect(result.current.hovered).toBeNull();
  wait(1);
  expect(result.current.hovered).toBe(second);

  result.current.mouseOut();
  wait(299);
  expect(result.current.hovered).toBe(second);
  wait(1);
  expect(result.current.hovered).toBeNull();
});
