import { expect, test } from 'vitest';
import { assetUrl } from './asset-url';

test.each([
  ['production', 'https://assets.test/sounds/love.mp3'],
  ['development', 'sounds/love.mp3'],
] as const)('in %s, a static file is at %s, with or without a slash before its path', (environment, url) => {
  const configuration = { environment, assetHosts: { production: 'https://assets.test/' } };

  expect(assetUrl(configuration, 'sounds/love.mp3')).toBe(url);
  expect(assetUrl(configuration, '/sounds/love.mp3')).toBe(url);
});
