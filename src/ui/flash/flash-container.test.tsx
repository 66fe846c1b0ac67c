import type { FlashOptions } from '@platform/flash/flash';
import { FlashMessages } from '@platform/flash/flash-messages';
import { LocalSettings } from '@platform/storage/local-settings';
import { act, fireEvent, screen } from '@testing-library/react';
import { freezeTime } from '@testing/platform-app';
import { press } from '@testing/press';
import { renderKit } from '@testing/render-kit';
import { expect, test, vi } from 'vitest';
import { PrivateInformationFlash } from './private-information-flash';

const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms));

function show<Data>(options: FlashOptions<Data>) {
  freezeTime();
  const kit = renderKit(null);
  const flashMessages = kit.app.use(FlashMessages);
  act(() => void flashMessages.add(options));

  return { ...kit, flashMessages };
}

test('a notice waits while it has the focus, and then fades', async () => {
  show({ message: 'Saved', timeout: 1000 });
  const close = screen.getByRole('button', { name: 'Close notice' });

  act(() => close.focus());
  await pass(5000);
  await pass(200);
  expect(screen.getByText('Saved')).toBeVisible();

  act(() => close.blur());
  await pass(1000);
  await pass(200);
  expect(screen.queryByText('Saved')).toBeNull();
});

test('its button acts and removes it', () => {
  const action = vi.fn();
  const { flashMessages } = show({ message: 'Expired', btnText: 'Login Again', action, sticky: true });

  press('Login Again');

  expect(action).toHaveBeenCalledOnce();
  expect(flashMessages.queue).toEqual([]);
});

test('following its link removes it, though the pointer and the focus stay where it was', () => {
  const { flashMessages } = show({ message: 'Saved', route: 'about.material-types', linkLabel: 'View It' });

  act(() => screen.getByRole('link', { name: 'View It' }).focus());
  fireEvent.click(screen.getByRole('link', { name: 'View It' }));

  expect(flashMessages.queue).toEqual([]);
});

test('leaving the private mode reloads the page', () => {
  const { app, page } = renderKit(null);
  const reload = vi.spyOn(page, 'reload');
  app.use(LocalSettings).setSetting(null, 'isHidingPrivateInformation', true);
  act(() => void app.use(FlashMessages).add({ view: PrivateInformationFlash }));

  press('Show private information');

  expect(app.use(LocalSettings).isOn(null, 'isHidingPrivateInformation')).toBe(false);
  expect(reload).toHaveBeenCalledOnce();
});
