import { ChatMarkup } from '@spare/text/chat-markup';
import { screen } from '@testing-library/react';
import { renderKit } from '@testing/render-kit';
import { expect, test } from 'vitest';
import { Mentions } from './mentions';

test('marks the reader’s own mention apart, and shows markup as text', () => {
  const { container } = renderKit(<Mentions text="@ann @bo <img>" names={['Ann Lee', 'Bo']} ownName="Bo" />);

  expect(container).toHaveTextContent('@Ann Lee @Bo <img>');
  expect(screen.getByText('@Ann Lee')).toHaveAttribute('data-tone', 'blue');
  expect(screen.getByText('@Bo')).toHaveAttribute('data-tone', 'orange');
});

test('links only to safe addresses, and shows markup as text', () => {
  const { container } = renderKit(
    <>
      <ChatMarkup message="<https://example.com|plan><img>" />
      <ChatMarkup message="<javascript:alert(1)|prize>" />
    </>,
  );

  expect(container).toHaveTextContent('plan <img> prize');
  expect(screen.getByRole('link')).toHaveAttribute('href', 'https://example.com');
});
