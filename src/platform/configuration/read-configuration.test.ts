import { tailwindColor } from '@spare/colors/tailwind-color';
import { expect, test } from 'vitest';
import { readConfiguration } from './read-configuration';

function pageWith(head: string): Document {
  return new DOMParser().parseFromString(`<html><head>${head}</head></html>`, 'text/html');
}

test('reads the encoded settings and trims the host', () => {
  const content = encodeURIComponent('{"host":"https://api.example.com/","open-weather-map":"k&1"}');

  expect(
    readConfiguration(pageWith(`<meta name="client/config/environment" content="${content}">`)),
  ).toMatchObject({
    host: 'https://api.example.com',
    environment: 'production',
    'open-weather-map': 'k&1',
  });
});

test.each([
  '',
  '<meta name="client/config/environment">',
  '<meta name="client/config/environment" content="%7Bnope">',
  '<meta name="client/config/environment" content="%E0%A4%A">',
  '<meta name="client/config/environment" content="null">',
])('stops the start with %j', (head) => {
  expect(() => readConfiguration(pageWith(head))).toThrow(
    'Could not read config from meta tag with name "client/config/environment".',
  );
});

test("finds a deployment's colour by its name and shade", () => {
  const content = encodeURIComponent(
    '{"host":"","tailwindColors":{"white":"#fff","grey":{"DEFAULT":"#888","light":"#ccc"}}}',
  );
  const configuration = readConfiguration(
    pageWith(`<meta name="client/config/environment" content="${content}">`),
  );

  expect(tailwindColor(configuration, 'white')).toBe('#fff');
  expect(tailwindColor(configuration, 'grey')).toBe('#888');
  expect(tailwindColor(configuration, 'grey', 'light')).toBe('#ccc');
  expect(tailwindColor(configuration, 'mauve')).toBeUndefined();
});
