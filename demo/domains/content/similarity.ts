import type { Row } from '@demo/database/row';
import { resource, type Rules } from '@demo/engine/resource';

const FILLERS = new Set(
  'a an and are as at be before by can for from has have how in into is it its not now of on once one or so than that the their them then they this to up was what when where which who will with you your'.split(
    ' ',
  ),
);

/** How alike two texts are, from 0 to 1. The real server compares meanings; this counts shared words. */
export function similarityOf(text: string, content: string): number {
  const wanted = wordsOf(text);
  const found = wordsOf(content);
  const shared = [...wanted].filter((word) => found.has(word)).length;
  if (shared === 0) return 0;

  // A short question matches if the text has all its words. Long texts are alike if they share a few words.
  return Math.max(shared / wanted.size, 1 - 0.5 ** shared);
}

function wordsOf(text: string): Set<string> {
  const words = text.toLowerCase().match(/[a-z0-9]{2,}/g) ?? [];

  return new Set(
    words.filter((word) => !FILLERS.has(word)).map((word) => word.replace(/(ing|es|ed|s)$/, '')),
  );
}

/** "hot mix|0.8": the text, and the least similarity where one is given. */
function questionIn(filter: string): { text: string; minimum: number } {
  const [, text = filter, minimum] = /^(.*)\|([\d.]+)$/s.exec(filter) ?? [];

  return { text, minimum: Number(minimum ?? 0.5) };
}

/** How well each row matched the latest search. */
const scores = new WeakMap<Row, number>();

function similarBy(contentOf: (row: Row) => string): Rules {
  return {
    filters: {
      similar(row, { text: asked }) {
        const { text, minimum } = questionIn(asked);
        const score = similarityOf(text, contentOf(row));
        scores.set(row, score);

        return score >= minimum;
      },
    },
    computed: { similarity: (row) => scores.get(row) ?? null },
  };
}

const textsOf =
  (...keys: string[]) =>
  (row: Row) =>
    keys.map((key) => row.text(key)).join(' ');

export const similarTerms = resource('glossary-terms', similarBy(textsOf('term', 'definition')));
export const similarNotes = resource('release-notes', similarBy(textsOf('headline', 'description')));
export const similarNewsletters = resource('newsletters', similarBy(textsOf('summary', 'body')));
export const similarFeatures = resource(
  'features',
  similarBy(textsOf('name-generic', 'name-branded', 'description')),
);
