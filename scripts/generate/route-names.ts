import { createRouteTree } from '@app/routes/create-route-tree';

export function generate(): Record<string, string> {
  const { nodes } = createRouteTree();
  const endings = nodes.flatMap(({ name }) =>
    name.split('.').map((_, start, keys) => keys.slice(start).join('.')),
  );

  return {
    'src/app/routes/route-names.generated.ts': `import '@core/router/route-name';

declare module '@core/router/route-name' {
  interface RouteRegistry {
    name: ${union(nodes.map((node) => node.name))};
    ending: ${union(endings)};
    param: ${union(nodes.flatMap((node) => node.paramNames))};
  }
}
`,
  };
}

function union(texts: string[]): string {
  return [...new Set(texts)]
    .toSorted()
    .map((text) => `\n      | '${text}'`)
    .join('');
}
