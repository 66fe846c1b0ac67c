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

test('a table that the sheet would cut off takes more lines, and is drawn smaller if that is not enough', () => {
  platformApp().app.use(Printing);
  const width = vi.spyOn(HTMLElement.prototype, 'offsetWidth', 'get').mockReturnValue(1250);
  const zoom = () => Number(document.body.style.getPropertyValue('--paper-zoom'));
  render(
    <main>
      <table />
    </main>,
  );

  fireEvent(window, new Event('beforeprint'));
  expect(document.body).not.toHaveAttribute('data-wrapped-tables');
  expect(zoom()).toBe(1);

  // Safari always prints on upright paper.
  vi.spyOn(navigator, 'vendor', 'get').mockReturnValue('Apple Computer, Inc.');
  fireEvent(window, new Event('beforeprint'));
  expect(document.body).toHaveAttribute('data-wrapped-tables');
  expect(zoom()).toBe(0.8);

  vi.spyOn(navigator, 'vendor', 'get').mockReturnValue('Google Inc.');
  width.mockReturnValue(2800);
  fireEvent(window, new Event('beforeprint'));
  expect(document.body).toHaveAttribute('data-wrapped-tables');
  expect(zoom()).toBe(0.5);
  fireEvent(window, new Event('afterprint'));
});
