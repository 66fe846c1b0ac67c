import { fireEvent, screen } from '@testing-library/react';

/** Clicks a button at once. Unlike `user.click`, it also works while time is frozen. */
export function press(name: string | RegExp): void {
  fireEvent.click(screen.getByRole('button', { name }));
}
