// Rebuilds the type-only registries and the layers' lint rules. Each module of ./generate returns the files that it wants written.
import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { dirname } from 'node:path';

interface Generator {
  generate: () => Record<string, string>;
}

const generators = import.meta.glob<Generator>(['./generate/*.ts', '!./generate/*.test.ts'], { eager: true });

for (const { generate } of Object.values(generators)) {
  for (const [path, content] of Object.entries(generate())) {
    if (existsSync(path) && readFileSync(path, 'utf8') === content) continue;
    mkdirSync(dirname(path), { recursive: true });
    writeFileSync(path, content);
  }
}
