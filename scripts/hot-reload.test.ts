import { expect, test } from 'vitest';

const sources = import.meta.glob<string>(['/src/{features,session,app}/**/*.tsx', '!**/*.test.tsx'], {
  eager: true,
  query: '?raw',
  import: 'default',
});

const DECLARES_ROUTE_OR_SCREEN = /^(export )?class \w+ extends (\w*Route|\w*Screen)\b/m;
const DECLARES_VIEW = /\b(routeView|observer)\(/;

// Reloading a view runs its file again. A route declared there would become another class, and lose its screen's state.
test('no view shares a file with its route or its screen state', () => {
  const views = Object.entries(sources).filter(([, source]) => DECLARES_VIEW.test(source));
  const mixed = views.filter(([, source]) => DECLARES_ROUTE_OR_SCREEN.test(source));

  expect(views).not.toEqual([]);
  expect(mixed.map(([path]) => path)).toEqual([]);
});
