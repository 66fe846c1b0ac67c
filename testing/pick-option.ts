import { screen } from '@testing-library/react';
import type { UserEvent } from '@testing-library/user-event';

/** Opens the select with that label and picks an option. Only the options in view are drawn. */
export async function pickOption(
  user: UserEvent,
  select: string | RegExp,
  option: string | RegExp,
): Promise<void> {
  await user.click(await screen.findByRole('combobox', { name: select }));
  await user.click(await screen.findByRole('option', { name: option }));
}
