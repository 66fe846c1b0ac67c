import { ASSUMPTIONS, isAbout } from '@demo/schema/assumptions';
import type { KnownNames } from '@demo/schema/known-names';
import { groupToMap } from '@lib/lists/group-by';
import { uniq } from '@lib/lists/uniq';
import { countOf } from '@lib/text/pluralize';
import { featuresWith } from './client-source';
import { type Comparison, type Finding, type Problem, PROBLEMS } from './comparison';

/** More findings of one kind probably have one cause, so a few examples will do. */
const MAX_FINDINGS = 200;

/** Describes what a comparison has found, the worst first. */
export function reportOf({ findings, gaps }: Comparison, names: KnownNames): string {
  const sections = (Object.keys(PROBLEMS) as Problem[]).flatMap((problem) => {
    const found = findings.filter((finding) => finding.problem === problem);
    if (found.length === 0) return [];

    const groups = groupsOf(found);
    const shown = found.length > MAX_FINDINGS ? groups.slice(0, 3) : groups;
    const rest = groups.length - shown.length;
    const note = rest > 0 ? [`  … and ${rest} more, which probably have the same cause`] : [];
    return [
      `${PROBLEMS[problem]} (${found.length})`,
      ...shown.map((group) => entryOf(group, names)),
      ...note,
      '',
    ];
  });

  const notes = [...gaps].map(
    ([reason, entries]) => `Not compared, because ${reason}: ${few(entries, 20)}\n`,
  );
  const summary = `${countOf(findings.length, 'difference')} from what the client expects.`;
  return [...sections, ...notes, summary].join('\n');
}

/** Puts the resources together that lack the same name, and then the names that the same resources lack. */
function groupsOf(findings: readonly Finding[]): Finding[][] {
  const byName = [...groupToMap(findings, ({ name }) => name).values()];
  const byTypes = groupToMap(byName, (group) => uniq(group.map(({ type }) => type)).join());
  return [...byTypes.values()].map((groups) => groups.flat());
}

function entryOf(group: readonly Finding[], names: KnownNames): string {
  const guesses = names.all.filter(({ certainty }) => certainty !== 'given');
  const labels = group.map(({ type, name }) =>
    guesses.some((guess) => guess.type === type && guess.name === name) ? `${name} (a guess)` : name,
  );
  const rows = group.flatMap(({ type, name }) => ASSUMPTIONS.filter((row) => isAbout(row, type, name)));
  const features = uniq(group.flatMap(({ type, name }) => featuresWith(type, name)));

  return [
    `  ${few(uniq(group.map(({ type }) => type)))}: ${few(uniq(labels), 12)}`.replace(/: $/, ''),
    ...uniq(group.flatMap(({ detail }) => detail || [])).slice(0, 3),
    ...uniq(rows.map(({ page, reliance }) => `docs/server/${page}: ${reliance}`)),
    // With more features, the name is a common word, and most of them mean something else by it.
    ...(features.length > 0 && features.length <= 5 ? [`used by ${features.join(', ')}`] : []),
  ].join('\n      ');
}

function few(entries: readonly string[], limit = 5): string {
  const rest = entries.length - limit;
  return entries.slice(0, limit).join(', ') + (rest > 0 ? ` and ${rest} more` : '');
}
