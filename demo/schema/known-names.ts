import type { ResourceType } from './resource-type';

const KINDS = ['field', 'filter', 'meta', 'parameter', 'sort'] as const;

export type NameKind = (typeof KINDS)[number];

/** Every resource has these, and takes `id` as a filter and a sort. */
const COMMON = new Set(['id', 'created-at', 'updated-at']);

/** How sure we are of a name: the server's contract gives it, we assume it, or it has yet to be looked into. */
export type Certainty = 'given' | 'assumed' | 'unsettled';

export interface KnownName {
  type: string;
  kind: NameKind;
  name: string;
  certainty: Certainty;
}

/** The names that the real server accepts, from `known-names.txt`. */
export class KnownNames {
  readonly all: readonly KnownName[];
  readonly #names = new Map<string, KnownName>();

  constructor(text: string) {
    this.all = parse(text);
    for (const entry of this.all) this.#names.set(`${entry.type} ${entry.kind} ${entry.name}`, entry);
  }

  isCommon(kind: NameKind, name: string): boolean {
    return kind === 'field' ? COMMON.has(name) : name === 'id';
  }

  /** Finds a name of the type or of one of its base types. */
  find({ lineage, abstractTypes }: ResourceType, kind: NameKind, name: string): KnownName | undefined {
    for (const type of [...lineage, ...abstractTypes]) {
      const found = this.#names.get(`${type} ${kind} ${name}`);
      if (found) return found;
    }
    return undefined;
  }
}

/** A resource stands at the start of its line; below it, each line has a kind and some names. */
function parse(text: string): KnownName[] {
  let type = '';

  return text.split('\n').flatMap((line) => {
    const [first = '', ...names] = line.trim().split(/\s+/);
    if (!line.startsWith(' ')) {
      type = first;
      return [];
    }

    const kind = KINDS.find((known) => known === first);
    if (!kind) throw new Error(`"${first}" under "${type}" is not one of ${KINDS.join(', ')}`);
    return names.map((entry) => ({
      type,
      kind,
      name: entry.replace(/\?+$/, ''),
      certainty: certaintyOf(entry),
    }));
  });
}

function certaintyOf(entry: string): Certainty {
  if (entry.endsWith('??')) return 'unsettled';
  return entry.endsWith('?') ? 'assumed' : 'given';
}
