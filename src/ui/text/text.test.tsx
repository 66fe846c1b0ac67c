import { screen } from '@testing-library/react';
import { renderKit } from '@testing/render-kit';
import { expect, test } from 'vitest';
import { Markdown } from './markdown';
import { Property } from './property';

test('markdown is formatted and disarmed', async () => {
  const { container } = renderKit(<Markdown text={'**Tarps** <img src="x" onerror="alert(1)">'} />);

  expect((await screen.findByText('Tarps', {}, { timeout: 20_000 })).tagName).toBe('STRONG');
  expect(container.innerHTML).not.toContain('onerror');
});

test('a property is read with its icon’s label', () => {
  const { container } = renderKit(<Property icon="phone" value="" />);

  expect(container).toHaveTextContent('Phone: none');
});
