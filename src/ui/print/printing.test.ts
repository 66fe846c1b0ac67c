import { fireEvent } from '@testing-library/react';
import { platformApp } from '@testing/platform-app';
import { expect, test } from 'vitest';
import { Printing } from './printing';

test('Ctrl+P prints, and the key-less event of a browser that fills in a form does nothing', () => {
  const { app } = platformApp();
  const { printTask } = app.use(Printing);

  fireEvent(window, new Event('keydown'));
  expect(printTask.isRunning).toBe(false);

  fireEvent.keyDown(window, { key: 'p', ctrlKey: true });
  expect(printTask.isRunning).toBe(true);
  printTask.cancelAll();
});
