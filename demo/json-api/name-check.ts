/*
 * Compares the names that a request uses with a list of known ones. `#namesIn` yields each name
 * from the address and the body along with the types it could belong to, and `#certainty` looks it
 * up. `refuseUnknown` turns the misses into one refusal, whereas `dropFilters` changes the URL it
 * is given and throws nothing. A name counts as known if one of its possible types has it.
 */
import { uniq } from '@lib/lists/uniq';
import { isJsonObject } from '@lib/values/objects';
import { badRequest } from '../engine/refusal';
import type { Certainty, KnownNames, NameKind } from '../schema/known-names';
import type { ResourceType } from '../schema/resource-type';
import type { Schema } from '../schema/schema';
import { commaList, partsOf } from './query';

const LIST_ADDRESS = /^\/v1\/([\w-]+)(?:\/[^/]+\/([\w-]+))?$/;

/** The filters that we only assume, or all but `id`. */
export type IgnoredFilters = 'assumed' | 'all';

interface NameUse {
  types: readonly ResourceType[];
  kind: NameKind;
  name: string;
}

/** Checks requests against the names that the real server accepts. */
export class NameCheck {
  constructor(
    private readonly schema: Schema,
    private readonly names: KnownNames,
  ) {}

  /** Throws a refusal that lists all the names which the server does not know. */
  refuseUnknown(url: URL, body: unknown): void {
    // Names without a possible type are skipped, as there is nothing to compare them with. Any
    // certainty will do here, even an assumed one.
    const unknown = [...this.#namesIn(url, body)].filter(
      ({ types, kind, name }) => types.length > 0 && !this.#certainty(types, kind, name),
    );
    const [first] = unknown;
    if (!first) return;

    throw badRequest(
      `${uniq(unknown.map((use) => this.#complaint(use))).join('; ')}. What the real server takes is listed in ` +
        'demo/schema/known-names.txt; docs/demo-server.md tells how to add to it.',
      first.kind === 'filter' ? `filter[${first.name}]` : first.kind,
    );
  }

  *#namesIn(url: URL, body: unknown): Generator<NameUse> {
    const types = this.#typesInAddress(url);
    if (types.length > 0)
      for (const [parameter, value] of url.searchParams)
        yield* this.#namesInParameter(types, parameter, value);

    // Names in the body are checked against the type that the body states, not the one in the
    // address.
    const data = isJsonObject(body) && isJsonObject(body.data) ? body.data : {};
    const written = this.schema.family(String(data.type));
    for (const member of [data.attributes, data.relationships])
      if (isJsonObject(member))
        for (const name of Object.keys(member)) yield { types: written, kind: 'field', name };
  }

  /** Describes an unknown name. If the name is known in another spelling, it says so. */
  #complaint({ types: [type], kind, name }: NameUse): string {
    // Spellings that differ only in case, dashes and underscores are equal here: "company_name"
    // and "companyName" both become "companyname".
    const plain = (text: string) => text.replaceAll(/[-_]/g, '').toLowerCase();
    const known = this.names.all.find(
      (entry) => entry.type === type?.type && entry.kind === kind && plain(entry.name) === plain(name),
    );

    return `${type?.type} have no ${kind} "${name}"${known ? `, but "${known.name}"` : ''}`;
  }

  /** Removes filters from a request, as a server does that ignores what it does not know. */
  dropFilters(url: URL, which: IgnoredFilters): void {
    const types = this.#typesInAddress(url);

    // The names are copied first, because deleting from the parameters while iterating over them
    // would skip some. One delete removes all the values of a repeated parameter.
    for (const parameter of new Set(url.searchParams.keys())) {
      const [family, name] = partsOf(parameter);
      if (family !== 'filter' || name === 'id') continue;
      // With "assumed", only filters that are certain to be known stay, so an unknown one goes as
      // well.
      if (which === 'all' || this.#certainty(types, 'filter', name) !== 'given')
        url.searchParams.delete(parameter);
    }
  }

  /** The type that the address lists or shows, with its subtypes. */
  #typesInAddress({ pathname }: URL): readonly ResourceType[] {
    // For "/v1/plans/7/tickets" these are the target types of `tickets`, since those are the rows
    // that come back. "/v1/plans/7" does not fit the first pattern, and the second one takes
    // `plans` from it.
    const [, type = '', relationship] = LIST_ADDRESS.exec(pathname) ?? /^\/v1\/([\w-]+)/.exec(pathname) ?? [];
    const types = this.schema.family(type);
    return relationship ? this.#targets(types, relationship) : types;
  }

  *#namesInParameter(types: readonly ResourceType[], parameter: string, value: string): Generator<NameUse> {
    const [family, name] = partsOf(parameter);
    const keys = commaList(value);

    if (family === 'filter') yield { types, kind: 'filter', name };
    else if (family === 'include') for (const path of keys) yield* this.#namesInInclude(types, path);
    else if (family === 'sort')
      for (const key of keys) yield { types, kind: 'sort', name: key.replace(/^-/, '') };
    else if (family === 'fields')
      for (const key of keys) yield { types: this.schema.family(name), kind: 'field', name: key };
    else if (family === 'meta') {
      const described = this.schema.family(this.schema.findBySpelling(name)?.type ?? '');
      // An entry with a leading dash, such as "-default", is a switch and not the name of a meta
      // key.
      for (const key of keys) if (!key.startsWith('-')) yield { types: described, kind: 'meta', name: key };
    } else if (parameter !== 'page[limit]' && parameter !== 'page[offset]')
      yield { types, kind: 'parameter', name: parameter };
  }

  *#namesInInclude(types: readonly ResourceType[], path: string): Generator<NameUse> {
    let typesAtStep = types;
    for (const name of path.split('.')) {
      // An abstract target without known members may have any field.
      yield { types: typesAtStep, kind: 'field', name };
      // After an unknown relationship no types are left, so the later steps of the path are not
      // reported: in "customer.foo.bar", only "foo" is.
      typesAtStep = this.#targets(typesAtStep, name);
    }
  }

  #targets(types: readonly ResourceType[], relationship: string): ResourceType[] {
    const targets = types.flatMap(({ relationships }) => relationships.get(relationship)?.target ?? []);
    return [...new Set(targets.flatMap((target) => this.schema.family(target)))];
  }

  #certainty(types: readonly ResourceType[], kind: NameKind, name: string): Certainty | undefined {
    if (this.names.isCommon(kind, name)) return 'given';

    // The first type that knows the name decides, even if a later one knows it with another
    // certainty.
    for (const type of types) {
      const found = this.names.find(type, kind, name);
      if (found) return found.certainty;
    }
    return undefined;
  }
}
