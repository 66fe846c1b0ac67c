import { screen } from '@testing-library/react';
import { renderKit } from '@testing/render-kit';
import { expect, test } from 'vitest';
import { Markdown } from './markdown';
import { Property } from './property';
import { keepNumbersWhole } from './whole-numbers';

test('markdown is formatted and disarmed', async () => {
  const { container } = renderKit(<Markdown text={'**Tarps** <img src="x" onerror="alert(1)">'} />);

  expect((await screen.findByText('Tarps', {}, { timeout: 20_000 })).tagName).toBe('STRONG');
  expect(container.innerHTML).not.toContain('onerror');
});

test('a property is read with its icon’s label', () => {
  const { container } = renderKit(<Property icon="phone" value="" />);

  expect(container).toHaveTextContent('Phone: none');
});

test.each([
  ['Ridge Road Widening | 26-102', ['26-102']],
  ['Paver 1 | PV-101, SO-52840-B', ['PV-101', 'SO-52840-B']],
  ['Mill-and-fill, 12 tons - late', []],
  ['0b5e2f6c-93a1-4c1e-8a77-5f0d2b9c1e44', []],
])('a line does not break within the numbers of "%s"', (text, numbers) => {
  const { container } = renderKit(<p>{keepNumbersWhole(text)}</p>);

  expect(container).toHaveTextContent(text);
  const whole = [...container.querySelectorAll('.whitespace-nowrap')];
  expect(whole.map((each) => each.textContent)).toEqual(numbers);
});
