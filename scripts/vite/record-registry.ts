import type { Plugin } from 'vite';
import { declaredTypes } from '../generate/record-types.ts';

/**
 * In a build, names the record classes one by one. The glob that finds them elsewhere would keep the path of each file and
 * all that it exports, which is a sixth of what is loaded for the record types.
 */
export function recordRegistry(): Plugin {
  return {
    name: 'record-registry',
    apply: 'build',

    load: {
      filter: { id: /\/all-record-types\.ts$/ },
      handler() {
        const types = [...declaredTypes().values()];
        const imports = types.map(
          ({ exportName, importPath }, index) =>
            `import { ${exportName} as type${index} } from '${importPath}';`,
        );

        const classes = types.map(({ tableKey }, index) =>
          tableKey ? `type${index}['${tableKey}']` : `type${index}`,
        );

        return `${imports.join('\n')}\nexport const ALL_RECORD_TYPES = [${classes.join()}];`;
      },
    },
  };
}
