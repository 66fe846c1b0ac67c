import { readdirSync, readFileSync } from 'node:fs';
import { expect, test } from 'vitest';

const sources = readdirSync('src', { recursive: true, encoding: 'utf8' })
  .filter((path) => /^(features|session|app)\b.*(?<!\.test)\.tsx$/.test(path))
  .map((path) => [path, readFileSync(`src/${path}`, 'utf8')] as const);

const DECLARES_ROUTE_OR_SCREEN = /^(export )?class \w+ extends (\w*Route|\w*Screen)\b/m;
const DECLARES_VIEW = /\b(routeView|observer)\(/;

// Reloading a view runs its file again. A route declared there would become another class, and lose its screen's state.
test('no view shares a file with its route or its screen state', () => {
  const views = sources.filter(([, source]) => DECLARES_VIEW.test(source));
  const mixed = views.filter(([, source]) => DECLARES_ROUTE_OR_SCREEN.test(source));

  expect(views).not.toEqual([]);
  expect(mixed.map(([path]) => path)).toEqual([]);
});
