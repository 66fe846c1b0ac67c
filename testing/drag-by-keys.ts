import { screen } from '@testing-library/react';
import type { UserEvent } from '@testing-library/user-event';

const MOST_STEPS = 200;

/** Picks up the item of that name, carries it until the hint has these words, and drops it there. */
export async function dragByKeys(
  user: UserEvent,
  name: string,
  hint: string,
  key = '{Enter}',
): Promise<void> {
  const hints = () =>
    [...document.querySelectorAll('[data-drag-hint]')].map(({ textContent }) => textContent);

  await user.click(await screen.findByRole('button', { name: `Pick up ${name}` }));

  for (let steps = 0; !hints().join().includes(hint); steps++) {
    if (steps === MOST_STEPS) throw new Error(`No target offers "${hint}" for ${name}`);
    await user.keyboard('{Tab}');
  }
  await user.keyboard(key);
}
