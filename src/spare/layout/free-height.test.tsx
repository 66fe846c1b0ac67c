import { freeHeight } from '@spare/layout/free-height';
import { render } from '@testing-library/react';
import { expect, test, vi } from 'vitest';

test('the fixed bars and their margins are taken from the window', () => {
  vi.spyOn(window, 'innerHeight', 'get').mockReturnValue(800);
  vi.spyOn(Element.prototype, 'getBoundingClientRect').mockImplementation(function (this: HTMLElement) {
    return new DOMRect(0, 0, 0, parseFloat(this.style.height));
  });

  render(
    <>
      <div id="title-bar" style={{ height: 50 }} />
      <div id="tab-bar" style={{ height: 60 }} />
      <div className="page-header" style={{ height: 40, marginBottom: 8 }} />
      <div className="page-header" style={{ height: 40, marginBottom: 8 }} />
      <div className="legend" style={{ height: 20.5 }} />
    </>,
  );

  expect(freeHeight(['#absent'])).toBe(594);
  expect(freeHeight(['.legend'])).toBe(573);
});
