// The import rules of each layer. Oxlint takes no script as its configuration on Node 20, so `.oxlintrc.json` extends this output.

const LAYERS = ['core', 'lib', 'platform', 'data', 'session', 'records', 'ui', 'features', 'app', 'spare'];
const NEVER_SHIPPED = ['demo', 'testing'];

const FAR_RELATIVE_PATHS = {
  group: ['../../*', '../../**'],
  message: 'Reach beyond a neighbouring folder through its layer alias.',
};

const SCREENS = {
  group: ['@features/*/*/screens/**', '../*/screens/**'],
  message: "A feature's screens are private to it.",
};

const layersAfter = (index: number) => ({
  group: [...LAYERS.slice(index + 1), ...NEVER_SHIPPED].map((layer) => `@${layer}/**`),
  message: 'A layer imports only from the layers before it (see ARCHITECTURE.md).',
});

const forbid = (files: string, patterns: object[]) => ({
  files: [files],
  rules: { 'no-restricted-imports': ['error', { patterns }] },
});

export function generate(): Record<string, string> {
  // Of the overrides that match a file, the last one holds alone.
  const overrides = [
    ...LAYERS.map((layer, index) =>
      forbid(`src/${layer}/**`, [layersAfter(index), FAR_RELATIVE_PATHS, SCREENS]),
    ),
    forbid('**/*.{test,gallery}.{ts,tsx}', [FAR_RELATIVE_PATHS]),
  ];

  return { '.oxlintrc.generated.json': `${JSON.stringify({ plugins: [], overrides }, null, 2)}\n` };
}
