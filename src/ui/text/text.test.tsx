import { AppContext } from '@core/services/use-service';
import { render, screen } from '@testing-library/react';
import { platformApp } from '@testing/platform-app';
import { renderKit } from '@testing/render-kit';
import { expect, test } from 'vitest';
import { Markdown } from './markdown';
import { Property } from './property';
import { keepNumbersWhole } from './whole-numbers';

test('markdown is formatted and disarmed', async () => {
  const { container } = renderKit(<Markdown text={'**Tarps** <img src="x" onerror="alert(1)">'} />);

  expect((await screen.findByText('Tarps')).tagName).toBe('STRONG');
  expect(container.innerHTML).not.toContain('onerror');
});

test('an image of another host loads once the reader asks, and for that text alone', async () => {
  const image = (name: string) => `![${name}](https://elsewhere.test/${name}.png)`;
  const { rerender, user } = renderKit(
    <Markdown text={`${image('Map')} ![Ours](https://server.test/a.png)`} />,
  );

  expect(await screen.findByAltText('Ours')).toHaveAttribute('src', 'https://server.test/a.png');
  expect(screen.getByAltText('Map')).not.toHaveAttribute('src');

  await user.click(screen.getByRole('button', { name: 'Show Images' }));
  expect(screen.getByAltText('Map')).toHaveAttribute('src', 'https://elsewhere.test/Map.png');
  expect(screen.queryByRole('button', { name: 'Show Images' })).toBeNull();

  rerender(<Markdown text={image('Site')} />);
  expect(screen.getByAltText('Site')).not.toHaveAttribute('src');

  rerender(<Markdown text={image('Site')} hasOwnImagesOnly />);
  expect(screen.queryByRole('button', { name: 'Show Images' })).toBeNull();
});

test('images of other hosts are not offered where the browser would refuse them', async () => {
  const { app } = platformApp({ configuration: { fileHosts: ['https://files.test'] } });
  render(
    <AppContext value={app}>
      <Markdown text="![Map](https://elsewhere.test/map.png)" />
    </AppContext>,
  );

  expect(await screen.findByAltText('Map')).not.toHaveAttribute('src');
  expect(screen.queryByRole('button', { name: 'Show Images' })).toBeNull();
});

test('a property is read with its icon’s label', () => {
  const { container } = renderKit(<Property icon="phone" value="" />);

  expect(container).toHaveTextContent('Phone: none');
});

test.each([
  ['Ridge Road Widening | 26-102', ['| 26-102']],
  ['Paver 1 | PV-101, SO-52840-B', ['| PV-101', 'SO-52840-B']],
  ['Mill-and-fill, 12 tons - late', []],
  ['0b5e2f6c-93a1-4c1e-8a77-5f0d2b9c1e44', []],
  ['a-'.repeat(60_000), []],
])('a line does not break within the numbers of "%s"', (text, numbers) => {
  const { container } = renderKit(<p>{keepNumbersWhole(text)}</p>);

  expect(container).toHaveTextContent(text);
  const whole = [...container.querySelectorAll('.whitespace-nowrap')];
  expect(whole.map((each) => each.textContent)).toEqual(numbers);
});
