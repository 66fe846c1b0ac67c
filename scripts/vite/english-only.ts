import type { Plugin } from 'vite';

/**
 * Leaves out the texts that React Aria brings in thirty languages. The client speaks English, and is translated as a whole;
 * React Aria falls back to English where a language is missing.
 */
export function englishOnly(): Plugin {
  return {
    name: 'english-only',
    apply: 'build',

    load: {
      filter: { id: { include: /\/react-aria\/dist\/private\/intl\//, exclude: /\/en-US\.mjs$/ } },
      handler: () => 'export default undefined;',
    },
  };
}
