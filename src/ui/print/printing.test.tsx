import { Page } from '@platform/page/page';
import { fireEvent, render } from '@testing-library/react';
import { freezeTime, platformApp } from '@testing/platform-app';
import { expect, test, vi } from 'vitest';
import { CardCell } from '../cards/card-cells';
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

test('a figure that is still loading is waited for', async () => {
  freezeTime();
  const { app } = platformApp();
  const print = vi.spyOn(app.use(Page), 'print').mockReturnValue();
  const figure = (isLoading: boolean) => (
    <main>
      <CardCell label="Tons" isLoading={isLoading}>
        71
      </CardCell>
    </main>
  );
  const { rerender } = render(figure(true));

  app.use(Printing).printTask.start();
  await vi.advanceTimersByTimeAsync(3000);
  expect(print).not.toHaveBeenCalled();

  rerender(figure(false));
  await vi.advanceTimersByTimeAsync(1000);
  expect(print).toHaveBeenCalledOnce();
});

test('a table that even a turned sheet would cut off takes more lines', () => {
  platformApp().app.use(Printing);
  const width = vi.spyOn(HTMLElement.prototype, 'offsetWidth', 'get').mockReturnValue(1200);
  render(
    <main>
      <table />
    </main>,
  );

  fireEvent(window, new Event('beforeprint'));
  expect(document.body).not.toHaveAttribute('data-wrapped-tables');

  width.mockReturnValue(2600);
  fireEvent(window, new Event('beforeprint'));
  expect(document.body).toHaveAttribute('data-wrapped-tables');
  fireEvent(window, new Event('afterprint'));
});
