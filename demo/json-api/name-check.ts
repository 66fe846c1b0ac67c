import { isJsonObject } from '@lib/values/objects';
import { badRequest } from '../engine/refusal';
import type { Certainty, KnownNames, NameKind } from '../schema/known-names';
import type { ResourceType } from '../schema/resource-type';
import type { Schema } from '../schema/schema';
import { commaList, partsOf } from './query';

const LIST = /^\/v1\/([\w-]+)(?:\/[^/]+\/([\w-]+))?$/;

/** The filters that we only assume, or all but `id`. */
export type IgnoredFilters = 'assumed' | 'all';

/** Holds requests against the names that the real server takes. */
export class NameCheck {
  constructor(
    private readonly schema: Schema,
    private readonly names: KnownNames,
  ) {}

  /** Throws a refusal for the first name that the server does not know, as it would. */
  refuseUnknown(url: URL, body: unknown): void {
    const types = this.#addressed(url);
    if (types.length > 0)
      for (const [parameter, value] of url.searchParams) this.#parameter(types, parameter, value);

    const data = isJsonObject(body) && isJsonObject(body.data) ? body.data : {};
    const written = this.schema.family(String(data.type));
    for (const member of [data.attributes, data.relationships])
      if (isJsonObject(member)) for (const key of Object.keys(member)) this.#require(written, 'field', key);
  }

  /** Takes filters out of a request, as a server does that passes over what it does not know. */
  dropFilters(url: URL, which: IgnoredFilters): void {
    const types = this.#addressed(url);

    for (const parameter of new Set(url.searchParams.keys())) {
      const [family, name] = partsOf(parameter);
      if (family !== 'filter' || name === 'id') continue;
      if (which === 'all' || this.#certainty(types, 'filter', name) !== 'given')
        url.searchParams.delete(parameter);
    }
  }

  /** The type that the address lists or shows, with its subtypes. */
  #addressed({ pathname }: URL): readonly ResourceType[] {
    const [, type = '', relationship] = LIST.exec(pathname) ?? /^\/v1\/([\w-]+)/.exec(pathname) ?? [];
    const types = this.schema.family(type);
    return relationship ? this.#targets(types, relationship) : types;
  }

  #parameter(types: readonly ResourceType[], parameter: string, value: string): void {
    const [family, name] = partsOf(parameter);

    if (family === 'filter') this.#require(types, 'filter', name);
    else if (family === 'include') for (const path of commaList(value)) this.#include(types, path);
    else if (family === 'sort')
      for (const term of commaList(value)) this.#require(types, 'sort', term.replace(/^-/, ''));
    else if (family === 'fields')
      for (const key of commaList(value)) this.#require(this.schema.family(name), 'field', key);
    else if (family === 'meta') {
      const described = this.schema.family(this.schema.findBySpelling(name)?.type ?? '');
      for (const key of commaList(value)) if (!key.startsWith('-')) this.#require(described, 'meta', key);
    } else if (parameter !== 'page[limit]' && parameter !== 'page[offset]')
      this.#require(types, 'parameter', parameter);
  }

  #include(types: readonly ResourceType[], path: string): void {
    let reached = types;
    for (const step of path.split('.')) {
      // Nothing can be ruled out behind a target whose members no record names.
      if (reached.length === 0) return;
      this.#require(reached, 'field', step);
      reached = this.#targets(reached, step);
    }
  }

  #targets(types: readonly ResourceType[], relationship: string): ResourceType[] {
    const targets = types.flatMap(({ relationships }) => relationships.get(relationship)?.target ?? []);
    return [...new Set(targets.flatMap((target) => this.schema.family(target)))];
  }

  #require(types: readonly ResourceType[], kind: NameKind, name: string): void {
    const [type] = types;
    if (!type || this.#certainty(types, kind, name)) return;

    throw badRequest(
      `${type.type} have no ${kind} "${name}". If the real server takes it, add it under "${type.type}" ` +
        'in demo/schema/known-names.txt; docs/demo-server.md tells how.',
      kind === 'filter' ? `filter[${name}]` : kind,
    );
  }

  #certainty(types: readonly ResourceType[], kind: NameKind, name: string): Certainty | undefined {
    if (this.names.isCommon(kind, name)) return 'given';

    for (const type of types) {
      const found = this.names.find(type, kind, name);
      if (found) return found.certainty;
    }
    return undefined;
  }
}
