import { act, fireEvent, render, screen } from '@testing-library/react';
import { freezeTime } from '@testing/platform-app';
import { expect, test, vi } from 'vitest';
import { ImagePreloader } from './image-preloader';

test('an image that never loads is tried five times, a second apart', async () => {
  freezeTime();
  const onError = vi.fn();
  render(<ImagePreloader src="ticket.png" alt="Ticket" onError={onError} />);

  for (let attempt = 0; attempt < 5; attempt++) {
    expect(screen.queryByAltText('Ticket')).toBeNull();
    await act(() => vi.advanceTimersByTimeAsync(1000));
    fireEvent.error(screen.getByAltText('Ticket'));
  }

  expect(screen.getByLabelText('Ticket could not be loaded')).toBeVisible();
  expect(onError).toHaveBeenCalledOnce();
});
