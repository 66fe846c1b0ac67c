import { readdirSync } from 'node:fs';
import { basename } from 'node:path';
import type { Plugin } from 'vitest/config';

const IMPORTED_NAME = /(?<=(?:from |import\(|import )'[^']*\/)[^'/]+(?=')/g;

/**
 * Vitest keeps each translated module on disk for as long as its text stays the same. That is too long where the
 * translation depends on other files: on what a glob finds, or on whether an import leads to a .ts or a .tsx file.
 */
export function moduleCacheKeys(): Plugin {
  return {
    name: 'module-cache-keys',

    configureVitest({ experimental_defineCacheKeyGenerator: defineKey }) {
      const tsxFiles = new Map<string, string>();

      for (const folder of ['src', 'testing']) {
        for (const path of readdirSync(folder, { recursive: true, encoding: 'utf8' })) {
          const name = basename(path, '.tsx');
          if (path.endsWith('.tsx')) tsxFiles.set(name, `${tsxFiles.get(name) ?? ''} ${path}`);
        }
      }

      defineKey(({ id, sourceCode }) => {
        if (id.includes('?') || sourceCode.includes('import.meta.glob')) return false;
        return Array.from(sourceCode.matchAll(IMPORTED_NAME), ([name]) => tsxFiles.get(name)).join();
      });
    },
  };
}
