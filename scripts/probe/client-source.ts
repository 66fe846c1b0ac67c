import { readdirSync, readFileSync } from 'node:fs';
import { singularOf } from '@core/store/names';
import { uniq } from '@lib/lists/uniq';
import { camelize } from '@lib/text/casing';

const files = readdirSync('src', { recursive: true, encoding: 'utf8' })
  .filter((path) => /(?<!\.(test|gallery|fixture))\.tsx?$/.test(path))
  .map((path) => ({ path, text: readFileSync(`src/${path}`, 'utf8') }));

/** The features whose code names both a resource and its field or filter, such as "organizations/job-sites". */
export function featuresWith(type: string, name: string): string[] {
  const resource = new RegExp(`${singularOf(type)}|${camelize(singularOf(type))}`, 'i');
  const word = new RegExp(`(?<![\\w-])(${name}|${camelize(name)})(?![\\w-])`);
  const about = files.filter(({ text }) => resource.test(text) && word.test(text));

  return uniq(about.flatMap(({ path }) => /^features\/([^/]+\/[^/]+)/.exec(path)?.[1] ?? []));
}

/** Whether the client asks for a list of the resource. It only writes some others, or loads them with their owners. */
export function isLoadedAsList(type: string): boolean {
  const calls =
    /(perform|byIds|query|[rR]ecordLists?|pagedModelTask)\((this, )?|[rR]eferenceList\(\{\s*type: /;
  const call = new RegExp(`(${calls.source})'([\\w-]+\\.)*${singularOf(type)}'`);
  return files.some(({ text }) => call.test(text));
}

const rules = files.filter(({ path }) => /^(records|lib)/.test(path)).map(({ text }) => text);
const values = new Set(rules.flatMap((text) => text.match(/(?<=['\s])[\w-]+(?=['\s:])/g) ?? []));

/** Whether the rules of any record name this status or kind. */
export function isKnownValue(value: string): boolean {
  return values.has(value);
}
