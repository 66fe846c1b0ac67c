import { fireEvent, screen, waitFor } from '@testing-library/react';
import { platformApp } from '@testing/platform-app';
import { expect, onTestFinished, test } from 'vitest';
import { FocusKeeper } from './focus-keeper';

test('a dialog that leaves with the button that opened it hands the focus to the page, not to its first link', async () => {
  onTestFinished(() => document.body.replaceChildren());
  document.body.innerHTML = `
    <a href="#first">Home</a>
    <main tabindex="-1"><p>Two cards approved</p></main>
    <div role="dialog"><button>Approve</button></div>`;
  const { app } = platformApp();
  app.use(FocusKeeper).start();

  const button = screen.getByRole('button', { name: 'Approve' });
  button.focus();
  fireEvent.keyDown(button, { key: 'Enter' });
  screen.getByRole('dialog').remove();

  await waitFor(() => expect(screen.getByRole('main')).toHaveFocus(), { timeout: 3000 });
});
